#include "Setting.h"
#include "core/connection/ConnectionEvent.h"
#include "core/events/SystemEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "mobile/Main.h"
#include "mobile/SplashScreen.h"
#include "modules/Modules.h"
#include "platform/widgets/phone/Navigator.h"
#include "room/Room.h"

#include <cstdio>

// Enters a room on this computer. Measures each step, up to the first picture of the room.

using namespace palvant;

namespace {

class Stopwatch final : public QObject {
public:
    explicit Stopwatch(Navigator &navigator) {
        navigator.window()->findChild<mobile::SplashScreen *>()->installEventFilter(this);
        StaticDispatcher &bus = StaticDispatcher::instance();
        bus.subscribe(SystemEvent::MAIN_VIEW_LOADED, this, &Stopwatch::parametersCame, 1);
        bus.subscribe(ConnectionEvent::SUCCESS, this, &Stopwatch::signedIn, 1);
        bus.subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this, &Stopwatch::loaded, 1);
        connect(&navigator, &Navigator::activeViewChanged, this, [this](View *view) {
            if (view && SystemEvent::isAllModulesInitialized)
                view->installEventFilter(this);
        });
    }

    void start() {
        m_times.clear();
        m_clock.start();
    }
    // The milliseconds of each step: until the portal has answered, then until the server has accepted the
    // client, until all modules have their first data, and until the room is painted.
    const std::vector<double> &wait() {
        while (m_times.size() < 4)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return m_times;
    }

    // The time from the end of the splash screen until the room was painted.
    double sinceSplashScreen() const { return m_sinceSplashScreen; }

protected:
    bool eventFilter(QObject *view, QEvent *event) override {
        if (event->type() == QEvent::Hide)
            m_splashScreenEnded.start();
        if (event->type() == QEvent::Paint && !qobject_cast<mobile::SplashScreen *>(view)) {
            view->removeEventFilter(this);
            QMetaObject::invokeMethod(this, &Stopwatch::painted, Qt::QueuedConnection);
        }
        return false;
    }

private:
    void parametersCame() { take(); }
    void signedIn() { take(); }
    void loaded() { take(); }
    void painted() {
        m_sinceSplashScreen = double(m_splashScreenEnded.nsecsElapsed()) / 1e6;
        take();
    }
    void take() {
        m_times.push_back(double(m_clock.nsecsElapsed()) / 1e6);
        m_clock.start();
    }

    QElapsedTimer m_clock;
    QElapsedTimer m_splashScreenEnded;
    double m_sinceSplashScreen = 0;
    std::vector<double> m_times;
};

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::MOBILE);
    room::Room room;
    const Modules modules;
    mobile::Main shell;
    shell.window().show();
    Stopwatch stopwatch(*mobile::MobileManager::instance().navigator());

    stopwatch.start();
    shell.invoke({room.link()});
    stopwatch.wait();
    std::printf(
        "Started with a link, the program shows the room %.1f ms after its splash screen, under which it "
        "has worked.\n",
        stopwatch.sinceSplashScreen());

    std::printf("%-14s%10s%10s%10s%10s%10s ms\n", "", "portal", "sign-in", "modules", "view", "in all");
    for (int round = 0; round < 5; ++round) {
        room.portal.code += '1'; // the link of the present meeting would only bring the window to the front
        stopwatch.start();
        shell.invoke({room.link()});
        std::printf("%-14s", "Another link");
        double all = 0;
        for (const double step : stopwatch.wait()) {
            std::printf("%10.1f", step);
            all += step;
        }
        std::printf("%10.1f\n", all);
    }
}
