#include "Setting.h"
#include "core/events/SystemEvent.h"
#include "desktop/Main.h"
#include "desktop/MainView.h"
#include "lib/events/StaticDispatcher.h"
#include "modules/Modules.h"
#include "room/Room.h"
#include "shell/Room.h"

#include <cstdio>

// Measures the time from the last module's answer until the windows of the room are painted.

using namespace palvant;

namespace {

class Stopwatch final : public QObject {
public:
    Stopwatch() {
        StaticDispatcher::instance().subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this, &Stopwatch::start,
                                               1);
        qApp->installEventFilter(this);
    }
    double wait() {
        m_taken = 0;
        while (m_taken == 0)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return m_taken;
    }

protected:
    bool eventFilter(QObject *object, QEvent *event) override {
        if (m_clock.isValid() && event->type() == QEvent::Paint && qobject_cast<desktop::MainView *>(object))
            QMetaObject::invokeMethod(this, &Stopwatch::stop, Qt::QueuedConnection);
        return false;
    }

private:
    void start() { m_clock.start(); }
    void stop() {
        if (m_clock.isValid())
            m_taken = double(m_clock.nsecsElapsed()) / 1e6;
        m_clock.invalidate();
    }

    QElapsedTimer m_clock;
    double m_taken = 0;
};

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv);
    room::Room room;
    const Modules modules;
    desktop::Main shell;
    shell.window().show();
    Stopwatch stopwatch;
    for (int round = 0; round < 5; ++round) {
        shell.invoke({room.link()});
        std::printf("The room opens in %.1f ms\n", stopwatch.wait());
        shell::leaveRoom(); // otherwise the participant is asked before the next room opens
    }
}
