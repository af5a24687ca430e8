#include "ConnectionWindow.h"

#include "core/PVAPI.h"
#include "core/connection/ConnectionEvent.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/Resource.h"
#include "mobile/LaunchLink.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QPainter>
#include <QVBoxLayout>

namespace palvant {

ConnectionWindow::ConnectionWindow() : m_state(new Label("title", {}, this)) {
    resize(dp(1280), dp(720));
    m_state->setWordWrap(true);
    m_state->setAlignment(Qt::AlignCenter);
    (new QVBoxLayout(this))->addWidget(m_state);

    connect(&m_portal, &mobile::ParamsLoader::loaded, this, &ConnectionWindow::enter);
    connect(&m_portal, &mobile::ParamsLoader::refused, this,
            [this](const QString &error) { m_state->setText(text("mobile", "error_" + error)); });
    connect(&m_portal, &mobile::ParamsLoader::failed, this,
            [this] { m_state->setText(text("mobile", "responseError")); });
    connect(&ModulesConfig::instance(), &ModulesConfig::preloaderUpdate, this,
            &ConnectionWindow::preloaderText);
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(PreloaderEvent::PRELOADER_TEXT, this, &ConnectionWindow::preloaderText);
    bus.subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this, &ConnectionWindow::allModulesInitialized);
    bus.subscribe(ConnectionEvent::CLOSED, this, &ConnectionWindow::connectionClosed);
}

void ConnectionWindow::open(const QString &link) {
    const mobile::LaunchLink invitation(link);
    m_portal.load(QUrl(invitation.serverAddress), invitation.userCode);
}

void ConnectionWindow::enter(const QVariantMap &parameters) {
    m_room = parameters.value("roomName").toString();
    PVAPI::initModules({}, parameters);
}

void ConnectionWindow::preloaderText(const PreloaderEvent &event) {
    m_state->setText(event.text());
}

void ConnectionWindow::allModulesInitialized() {
    m_state->setText(m_room);
}

void ConnectionWindow::connectionClosed() {
    m_state->setText(text("controlpanel", "mess_connectionClose"));
}

void ConnectionWindow::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(rect(), theme::background);
}

} // namespace palvant
