#include "Setting.h"
#include "platform/media/FilmPlayer.h"
#include "platform/media/VideoDisplay.h"
#include "support/Film.h"

#include <unistd.h>

// Plays a film of 1280 x 720 at 30 pictures a second. Compares the processor time with that of ffmpeg, which
// decodes the same film at the same pace, but doesn't show it.

using namespace palvant;

namespace {

constexpr int kWindow = 10; // seconds

// The processor time that the process has taken so far, in milliseconds.
double used(qint64 process) {
    QFile file(QString("/proc/%1/stat").arg(process));
    if (!file.open(QFile::ReadOnly))
        return 0;
    const QList<QByteArray> fields = file.readAll().split(' ');
    return (fields[13].toDouble() + fields[14].toDouble()) * 1000 / sysconf(_SC_CLK_TCK);
}

void wait(double seconds) {
    QEventLoop loop;
    QTimer::singleShot(int(seconds * 1000), &loop, &QEventLoop::quit);
    loop.exec();
}

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv);
    const QString film = setting.storage.filePath("film.mp4");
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
    QProcess ffmpeg;
    ffmpeg.start("ffmpeg",
                 {"-v", "error", "-nostdin", "-re", "-threads", "1", "-i", film, "-f", "null", "-"});
    wait(3);
    int pictures = 0;
    QObject::connect(&player, &media::Playback::frameDue, [&] { ++pictures; });
    const double ours = used(getpid()), theirs = used(ffmpeg.processId());
    wait(kWindow);
    const double we = used(getpid()) - ours, they = used(ffmpeg.processId()) - theirs;
    std::printf("%d seconds of film: %.0f ms of processor time; ffmpeg: %.0f ms (x %.2f); %d pictures\n",
                kWindow, we, they, we / they, pictures);
    ffmpeg.kill();
    ffmpeg.waitForFinished();
}
