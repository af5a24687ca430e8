#include "core/events/PreloaderEvent.h"
#include "core/events/SystemEvent.h"
#include "desktop/AppContainer.h"
#include "desktop/LogPanel.h"
#include "gallery/Profile.h"
#include "lib/log/LogTargets.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/Modules.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Scale.h"

#include <QTcpServer>

using namespace palvant;
using namespace palvant::desktop;

namespace {

// The main window with all that it needs.
class Shell : public QWidget {
public:
    explicit Shell(const gallery::Scene &scene, bool hasLink = true) {
        silent.listen(QHostAddress::LocalHost);
        window.setParent(this);
        window.resize(scene.size);
        const QString link = QString("zelpv://127.0.0.1:%1/m/zelpv/428-711").arg(silent.serverPort());
        window.open(hasLink ? link : QString());
    }
    ~Shell() override { SystemEvent::isAllModulesInitialized = false; }

    void enter() {
        SystemEvent(SystemEvent::MAIN_VIEW_LOADED).dispatch();
        struct Place {
            const char *name;
            double x, y, width, height;
        };
        for (const Place &place : {Place{"conferenceView", 0, 0, 30, 40},
                                   {"usersListView", 0, 40, 30, 25},
                                   {"chatView", 0, 65, 30, 35},
                                   {"shareWindow", 30, 0, 70, 100}}) {
            const auto settings = std::make_shared<controlpanel::ModuleViewSettingsVO>();
            settings->name = settings->uid = place.name;
            settings->xPercent = place.x;
            settings->yPercent = place.y;
            settings->widthPercent = place.width;
            settings->heightPercent = place.height;
            modules.controlPanel.model()->viewsSettingsList->append(settings);
        }
        SystemEvent::isAllModulesInitialized = true;
        SystemEvent(SystemEvent::ALL_MODULES_INITIALIZED).dispatch();
    }

    QTcpServer silent;
    Modules modules;
    LogPanelTarget log;
    AppContainer window{log};
};

} // namespace

DESKTOP_PICTURE(startScreen) {
    auto *shell = new Shell(scene);
    emit shell->modules.config.preloaderUpdate(
        PreloaderEvent(PreloaderEvent::PRELOADER_UPDATE, text("all", "modulesLoading"), 4, 11));
    return shell;
}

DESKTOP_PICTURE(startWithoutLink) {
    return new Shell(scene, false);
}

DESKTOP_PICTURE(startSignIn) {
    auto *shell = new Shell(scene);
    authorization::AuthorizationModel &model = *shell->modules.authorization.model();
    model.reqPass = model.anonym = model.needLogin = model.canConnect = true;
    emit shell->modules.authorization.controller()->signInOpened();
    return shell;
}

DESKTOP_PICTURE(startProfile) {
    auto *shell = new Shell(scene);
    for (const LocalePointer &locale : FlexLocalizer::instance().localesList)
        shell->modules.controlPanel.model()->locales.append(locale);
    emit shell->modules.personalData.controller()->profileOpened(gallery::ownProfile(scene), false);
    return shell;
}

DESKTOP_PICTURE(windows) {
    auto *shell = new Shell(scene);
    shell->enter();
    return shell;
}

DESKTOP_PICTURE(logPanel) {
    auto *shell = new Shell(scene);
    const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.Example");
    log.info("Client call chat.addMessages: a line that is longer than the panel is wide, and wraps there");
    log.error("chatSay returned error <b>no</b>");
    log.debug("Details");
    shell->enter();
    (new LogPanel(shell->log))->open(&shell->window);
    return shell;
}
