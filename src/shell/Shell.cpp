#include "shell/Shell.h"

#include "lib/log/LogUtil.h"
#include "lib/texts/FlexLocalizer.h"
#include "platform/device/Device.h"
#include "platform/device/EndSignals.h"
#include "shell/LaunchLink.h"
#include "shell/Room.h"

namespace palvant::shell {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.shell.Shell");

Shell::Shell() {
    const FlexLocalizer &localizer = FlexLocalizer::instance();
    connect(&localizer, &FlexLocalizer::localeChanged, this, &Shell::showFirstView);
    connect(&localizer, &FlexLocalizer::dataLoadError, this, &Shell::showFirstView);
}

void Shell::loadTexts(const QString &chosen) {
    const QStringList wanted = QStringList{chosen} + Device::instance().languages() + QStringList{"en"};
    FlexLocalizer::instance().loadLocalesList({}, "locales/localesList.xml", wanted);
}

void Shell::invoke(const QStringList &arguments) {
    QStringList logged;
    for (const QString &argument : arguments)
        logged += LaunchLink::masked(argument);
    log.info("Invoke with arguments: {0}", logged.join(','));
    comeIntoSight();
    if (!arguments.isEmpty())
        open(arguments.first());
}

void Shell::comeIntoSight() {
    window().setWindowState(window().windowState() & ~Qt::WindowMinimized);
    window().raise();
    window().activateWindow();
}

bool Shell::eventFilter(QObject *, QEvent *event) {
    if (event->type() != QEvent::Close || !isInMeeting() || mustEnd())
        return false;
    event->ignore();
    comeIntoSight();
    askToClose();
    return true;
}

} // namespace palvant::shell
