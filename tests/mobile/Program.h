#pragma once

#include "core/events/SystemEvent.h"
#include "lib/clock/Clock.h"
#include "lib/store/Storage.h"
#include "mobile/Main.h"
#include "modules/Modules.h"
#include "platform/widgets/phone/IdleTime.h"
#include "platform/widgets/phone/Navigator.h"
#include "support/Phone.h"
#include "support/User.h"

namespace palvant::test {

// While this object exists, the bars of the phone client don't slide away by themselves: on a busy computer,
// that could be before a test presses a button in them. A test can call IdleTime::tick().
class Attention final : public QObject {
public:
    Attention() { qApp->installEventFilter(this); }

private:
    bool eventFilter(QObject *object, QEvent *event) override {
        const auto *idle = event->type() == QEvent::Timer ? qobject_cast<IdleTime *>(object) : nullptr;
        return idle && idle->ticks() > 30;
    }
};

// The whole phone client, in a window on the screen.
struct Program {
    Program() {
        manager().settings.serverAddress = "http://portal.invalid/m";
        show(window());
    }
    ~Program() { SystemEvent::isAllModulesInitialized = false; }

    // Starts the program with this link, and waits until the splash screen has gone.
    void start(const QString &link = {}) {
        if (!link.isEmpty())
            shell->invoke({link});
        QTRY_VERIFY(manager().navigator()->activeView());
        clock.step(2000);
    }

    QWidget &window() { return shell->window(); }
    mobile::MobileManager &manager() { return mobile::MobileManager::instance(); }

    SteppedClock clock;
    Attention attention;
    QTemporaryDir storage;
    Phone phone;
    Modules modules;
    std::unique_ptr<mobile::Main> shell =
        (Storage::setDirectory(storage.path()), std::make_unique<mobile::Main>());
    User user{window()};
};

} // namespace palvant::test
