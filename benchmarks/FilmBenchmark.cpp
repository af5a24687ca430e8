#include "platform/device/DesktopDevice.h"
#include "platform/media/Devices.h"
#include "platform/media/FilmPlayer.h"
#include "platform/media/VideoDisplay.h"
#include "support/Film.h"

#include <QApplication>
#include <QTemporaryDir>

#include <sys/resource.h>

// A film of 1280 x 720 at 30 pictures a second on the screen, beside ffmpeg, which decodes the same film to
// nothing.

using namespace palvant;

namespace {

constexpr int kWindow = 10; // seconds

double used(int whose) {
    rusage usage;
    getrusage(whose, &usage);
    const auto seconds = [](const timeval &time) { return double(time.tv_sec) + time.tv_usec / 1e6; };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

void wait(double seconds) {
    QEventLoop loop;
    QTimer::singleShot(int(seconds * 1000), &loop, &QEventLoop::quit);
    loop.exec();
}

} // namespace

int main(int argc, char **argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    const DesktopDevice device;
    media::Devices::instance().use(media::Devices::Kind::Test);
    const QTemporaryDir directory;
    const QString film = directory.filePath("film.mp4");
    if (!test::run("ffmpeg", "-v error -f lavfi -i testsrc2=size=1280x720:rate=30 -f lavfi -i sine -t 20 "
                             "-c:v libx264 -pix_fmt yuv420p -b:v 3M -c:a aac " +
                                 film))
        qFatal("no film");

    media::FilmPlayer player;
    media::VideoDisplay display;
    display.resize(1280, 720);
    display.attach(&player);
    display.show();
    player.open(film);
    player.play();
    wait(2);
    int pictures = 0;
    QObject::connect(&player, &media::Playback::frameDue, [&] { ++pictures; });
    const double before = used(RUSAGE_SELF);
    wait(kWindow);
    const double ours = used(RUSAGE_SELF) - before;
    const double theirs = used(RUSAGE_CHILDREN);
    test::run("ffmpeg", QString("-v error -threads 1 -i %1 -t %2 -f null -").arg(film).arg(kWindow));
    const double ffmpeg = used(RUSAGE_CHILDREN) - theirs;
    std::printf("%d seconds of film: %.0f ms of processor time; ffmpeg: %.0f ms (x %.2f); %d pictures\n",
                kWindow, ours * 1000, ffmpeg * 1000, ours / ffmpeg, pictures);
}
