/*
 * Opens a connection to a film server and builds the conference window around the client's
 * modules, then puts broadcasters into the models so that their views play. The same window goes
 * through all measurements: sixteen views, then four with changes of the stage, then a second
 * window dragged over them. Each part begins with a wait, so that sizes and pictures have settled
 * before anything is counted. The connection must be set before the room is filled, and it is
 * taken away only after the room is gone.
 */
#include "LiveFilm.h"
#include "Measure.h"
#include "Setting.h"
#include "core/PVAPI.h"
#include "desktop/conference/ConferenceView.h"
#include "desktop/conference/TranslationsArea.h"
#include "desktop/userslist/UsersListView.h"
#include "lib/clock/Clock.h"
#include "modules/Modules.h"
#include "platform/media/VideoDisplay.h"
#include "platform/rtmp/Connection.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

// Measures the conference window of the desktop client: first with sixteen broadcasters of 320 by 240,
// compared with ffmpeg, then while one of four broadcasters goes up to the stage and back, and while another
// window is dragged over them.

using namespace palvant;
using benchmark::busy;
using benchmark::wait;

namespace {

// A top-level window with its own set of modules. It fills the models as the server's messages
// would, passes mouse events to itself, and counts its paintings.
class Room : public QWidget {
public:
    Room() {
        modules.personalData.model()->userId = "me";
        modules.usersList.init({{"userId", "me"}});
    }
    // As a child, the area would be deleted by the base class, when the modules are already gone.
    // Deleted here, its views go first.
    ~Room() override { delete area; }

    // The place is in percent of the area, not in pixels: {30, 30, 30, 50} begins at 30 % of both
    // sides and takes 30 % of the width and half of the height.
    template<class Window>
    Window *open(const QRect &place) {
        const auto settings = std::make_shared<controlpanel::ModuleViewSettingsVO>();
        settings->xPercent = place.x();
        settings->yPercent = place.y();
        settings->widthPercent = place.width();
        settings->heightPercent = place.height();
        auto *window = new Window(settings);
        window->updatePodParams();
        area->add(window);
        return window;
    }
    // Sets the number of broadcasters, up or down. Each user is in the list before the window that
    // refers to them, and the whole new list goes to both calls at the end: first to drop windows,
    // then to add them.
    void broadcast(int count) {
        std::vector<conference::TranslationPointer> windows;
        for (int i = 1; i <= count; ++i) {
            const auto user = std::make_shared<userslist::UserVO>();
            user->id = QString::number(i);
            user->name = "Speaker " + user->id();
            user->audioStatus = user->videoStatus = userslist::UserVO::ON;
            modules.usersList.model()->updateUsers({user});
            windows.push_back(std::make_shared<conference::TranslationVO>());
            windows.back()->streamId = windows.back()->userId = user->id;
        }
        modules.conference.model()->removeExcessWindows(windows);
        modules.conference.model()->addWindows(windows);
    }
    // Follows Qt's rules for the two button values: a move has no button of its own but tells that
    // the left one is held, and a release leaves none held. The event goes to the native window,
    // so that Qt finds the widget under the pointer itself. That window exists only after show().
    void mouse(QEvent::Type type, const QPoint &at) {
        const auto buttons = type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton;
        QMouseEvent event(type, at, mapToGlobal(at),
                          type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton, buttons, {});
        QApplication::sendEvent(windowHandle(), &event);
    }

    int pictures = 0; // how often the window was painted

    Modules modules;
    ResizableWindowsContainer *const area = new ResizableWindowsContainer(this);

protected:
    bool event(QEvent *event) override {
        // Qt gathers the updates of all child widgets into one such request for the window, so
        // this counts whole pictures and not single widgets.
        pictures += event->type() == QEvent::UpdateRequest;
        return QWidget::event(event);
    }
    void resizeEvent(QResizeEvent *) override { area->resize(size()); }
};

int playing(QWidget &room) {
    int count = 0;
    for (const auto *display : room.findChildren<media::VideoDisplay *>())
        count += !display->frame().isNull();
    return count;
}

} // namespace

int main(int argc, char **argv) {
    // With any argument, the program serves the film and measures nothing.
    if (argc > 1)
        return benchmark::serveFilm(argc, argv);
    const benchmark::Setting setting(argc, argv);
    const benchmark::FilmServer server;
    rtmp::Connection connection;
    connection.open(server.url);
    while (!connection.isConnected())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    PVAPI::setNetConnection(&connection);
    {
        // The block ends the room, with all its views, before the connection is taken from the
        // client.
        Room room;
        room.area->setWindowsChangeable(true);
        room.resize(1300, 1000);
        room.show();
        room.open<desktop::ConferenceView>({0, 0, 100, 100});
        wait(500);
        // Each of the sixteen views is a little smaller than its picture, with a line between them. So most
        // of them have an odd size.
        const auto *tiles = room.findChild<desktop::TranslationsArea *>();
        // The views should share 1280 by 960. The window grows by what the area lacks: if that has
        // 1290 by 900, the window gets 10 narrower and 60 higher.
        room.resize(room.size() + QSize(4 * 320, 4 * 240) - tiles->size());
        room.broadcast(16);
        wait(3000);
        std::printf("%d play, %d by %d\n", playing(room), room.findChild<media::VideoDisplay *>()->width(),
                    room.findChild<media::VideoDisplay *>()->height());
        benchmark::compareWithFfmpeg(server.url, 16, room.findChild<media::VideoDisplay *>()->size());

        room.broadcast(4);
        room.resize(1280, 800);
        wait(2000);
        {
            // The connection below ends with this object, so its function is never called after
            // the variables it refers to are gone.
            const QObject watch;
            double latest = Clock::now(), longest = 0;
            conference::ConferenceModel &model = *room.modules.conference.model();
            QObject::connect(&model.translationWindowsList.first()->netStream()->playback(),
                             &media::Playback::frameDue, &watch, [&] {
                                 const double now = Clock::now();
                                 // exchange() stores the new time and returns the former one, so
                                 // this is the gap between two pictures. One that is left out
                                 // would show as about 134 ms.
                                 longest = std::max(longest, now - std::exchange(latest, now));
                             });
            for (int i = 0; i < 20; ++i) {
                // Even steps bring the first broadcaster up, odd ones back, so the last step
                // leaves nobody on the stage.
                model.setSelectedOT(i % 2 ? "" : "1");
                wait(290);
            }
            std::printf(
                "to the stage and back ten times: at most %.0f ms between two pictures, which are 67 ms "
                "apart\n",
                longest);
        }
        auto *dragged = room.open<desktop::UsersListView>({30, 30, 30, 50});
        wait(2000);
        const QPoint title = dragged->mapTo(&room, QPoint(dragged->width() / 4, 15));
        room.mouse(QEvent::MouseButtonPress, title);
        std::vector<double> steps;
        room.pictures = 0;
        QTimer timer;
        timer.setTimerType(Qt::PreciseTimer);
        double before = busy();
        QObject::connect(&timer, &QTimer::timeout, [&] {
            // The processor time since the last tick, so it holds the previous move with its
            // painting. The first value holds only what came before the first move.
            steps.push_back(busy() - std::exchange(before, busy()));
            // The pointer goes round an ellipse of 600 by 300 pixels. A full turn takes about 126
            // moves, or two seconds.
            const double angle = double(steps.size()) / 20;
            room.mouse(QEvent::MouseMove,
                       title + QPointF(300 * std::sin(angle), 150 * std::cos(angle)).toPoint());
        });
        timer.start(1000 / 60);
        wait(benchmark::period);
        timer.stop();
        room.mouse(QEvent::MouseButtonRelease, title);
        std::ranges::sort(steps);
        std::printf(
            "a window over %d live videos: %.0f pictures a second for %.0f moves, %.1f ms of processor "
            "time each, 95 %% within %.1f ms\n",
            playing(room), room.pictures * 1000. / benchmark::period,
            double(steps.size()) * 1000 / benchmark::period, steps[steps.size() / 2],
            steps[steps.size() * 95 / 100]);
    }
    PVAPI::setNetConnection(nullptr);
}
