#include "mobile/Main.h"

#include "lib/log/alog.h"
#include "mobile/LoginView.h"
#include "mobile/SplashScreen.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/device/Device.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/phone/Navigator.h"
#include "shell/Room.h"

#include <QStackedLayout>

namespace palvant::mobile {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.mobile.Main");

static constexpr QSize windowSize{1920, 1080};

Main::Main()
    : m_navigator(new Navigator), m_splashScreen(new SplashScreen(m_navigator)),
      m_mobileManager(m_navigator) {
    alog::debug(log.category(), "---------------NEW START---------------");
    log.info("Welcome to mobile videoconference");

    new PopUpLayer(m_navigator);
    auto *layers = new QStackedLayout(&m_window);
    layers->setStackingMode(QStackedLayout::StackAll);
    layers->addWidget(m_navigator);
    layers->addWidget(m_splashScreen);
    layers->setCurrentWidget(m_splashScreen);
    m_navigator->hide();
    m_window.installEventFilter(this);
    m_window.setWindowTitle("Palvant");
    m_window.resize(
        QSize(dp(windowSize.width()), dp(windowSize.height())).boundedTo(m_window.screen()->availableSize()));

    Device::instance().keepAwake(true);
    Device::instance().requestLandscape();
    connect(m_navigator, &Navigator::backPressed, &m_mobileManager, &MobileManager::backHandler);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this,
            [this](Qt::ApplicationState state) { activate(state == Qt::ApplicationActive); });

    loadTexts(m_mobileManager.settings.language);
}

// The view works already while the splash screen still covers it.
void Main::showFirstView() {
    if (!m_splashScreen || m_navigator->activeView())
        return;
    m_navigator->pushView(new LoginView);
    m_splashScreen->setReady();
}

void Main::activate(bool active) {
    PVAPI::userslistSetOwnActivityStatus(active);
    if (!active)
        Device::instance().requestLandscape();
}

void Main::open(const QString &address) {
    const shell::LaunchLink link(address);
    const bool isHere = shell::isInMeeting() && link == m_mobileManager.room;
    if (!link.hasHost() || isHere) // the invitation is also a way back to the program
        return;
    if (m_navigator->activeView())
        m_mobileManager.reconnect();
    MobileSettings &settings = m_mobileManager.settings;
    // The stored code must not be sent to another portal.
    if (link.userCode.isEmpty() && link.serverAddress != settings.serverAddress())
        settings.userCode = QString();
    settings.serverAddress = link.serverAddress;
    if (!link.userCode.isEmpty())
        settings.setSettings("userCode", link.userCode);
    m_mobileManager.autoConnect = !settings.userCode->isEmpty();
}

} // namespace palvant::mobile
