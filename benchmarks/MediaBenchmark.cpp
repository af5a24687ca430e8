#include "platform/device/DesktopDevice.h"
#include "platform/media/Av.h"
#include "platform/media/Devices.h"
#include "platform/media/Player.h"
#include "platform/media/VideoDisplay.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "platform/rtmp/Stream.h"
#include "support/Film.h"

#include <QApplication>
#include <QTemporaryDir>

#include <sys/resource.h>
#include <unistd.h>

// Six broadcasters at once, seen in views of 320 by 240, beside ffmpeg, which decodes the same streams to
// nothing at the same time.

using namespace palvant;

namespace {

constexpr int kSlots = 6;
constexpr int kWindow = 10000; // milliseconds of each measurement

// The server, in a process of its own: plays the film over and over. Names with an "s" are silent. The times
// of the messages are those of the computer's clock, so that whoever paints them knows their age.
int serve() {
    const QTemporaryDir directory;
    QList<rtmp::Message> film = test::makeFilm(
        directory.filePath("film.flv"),
        "-f lavfi -i testsrc2=size=320x240:rate=15 -f lavfi -i sine=beep_factor=4:sample_rate=16000 -t 4 "
        "-c:v libx264 -profile:v baseline -pix_fmt yuv420p -g 15 -c:a libspeex");
    film.removeIf([](const rtmp::Message &message) { return message.type == rtmp::MessageType::Data0; });
    rtmp::Server server;
    server.listen();
    std::vector<QPointer<rtmp::PeerStream>> players;
    QObject::connect(&server, &rtmp::Server::requested, [&](rtmp::Peer *peer) {
        QObject::connect(peer, &rtmp::Peer::played, [&](rtmp::PeerStream *stream) {
            stream->report("NetStream.Play.Start");
            stream->send(film.first().type, 0, film.first().body);
            players.push_back(stream);
        });
        peer->accept();
    });
    qsizetype next = 0;
    double start = media::steadyTime();
    QTimer timer;
    timer.setTimerType(Qt::PreciseTimer);
    QObject::connect(&timer, &QTimer::timeout, [&] {
        while (start + film[next].time <= media::steadyTime()) {
            const rtmp::Message &message = film[next];
            for (const auto &player : players) {
                const bool isSilent = player && player->name().contains('s');
                if (player && !(isSilent && message.type == rtmp::MessageType::Audio))
                    player->send(message.type, quint32(start + message.time), message.body);
            }
            if (++next == film.size()) {
                next = 0;
                start += 4000;
            }
        }
    });
    timer.start(1);
    std::printf("%d\n", server.port());
    std::fflush(stdout);
    return QCoreApplication::exec();
}

class Display final : public media::VideoDisplay {
public:
    using VideoDisplay::VideoDisplay;
    std::vector<double> *ages = nullptr;

private:
    void paintEvent(QPaintEvent *event) override {
        VideoDisplay::paintEvent(event);
        if (ages && !frame().isNull())
            ages->push_back(media::steadyTime() - frame().data()->pts);
    }
};

struct Slot {
    rtmp::Stream stream;
    media::Player player{&stream};
    Display display;

    Slot(rtmp::Connection *connection, QWidget *window, int number, const QString &name)
        : stream(connection), display(window) {
        display.setGeometry(number % 3 * 320, number / 3 * 240, 320, 240);
        display.show();
        display.attach(&player);
        stream.play(name);
    }
};

void wait(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

double megabytes() {
    QFile file("/proc/self/statm");
    return file.open(QFile::ReadOnly) ? file.readAll().split(' ')[1].toDouble() * getpagesize() / (1 << 20)
                                      : 0;
}

// Milliseconds of processor time.
double used(qint64 process) {
    QFile file(QString("/proc/%1/stat").arg(process));
    if (!file.open(QFile::ReadOnly))
        return 0;
    const QList<QByteArray> fields = file.readAll().split(' ');
    return (fields[13].toDouble() + fields[14].toDouble()) * 1000 / sysconf(_SC_CLK_TCK);
}

} // namespace

int main(int argc, char **argv) {
    if (argc > 1) {
        QCoreApplication application(argc, argv);
        return serve();
    }
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    const DesktopDevice device;
    media::Devices::instance().use(media::Devices::Kind::Test);

    QProcess server;
    server.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    server.start(application.applicationFilePath(), {"serve"});
    if (!server.waitForReadyRead())
        qFatal("no server");
    const QString url = QString("rtmp://localhost:%1/a").arg(server.readLine().trimmed().toInt());
    rtmp::Connection connection;
    connection.open(url);

    QWidget window;
    window.resize(960, 480);
    window.show();
    std::vector<std::unique_ptr<Slot>> views;
    const auto add = [&](const QString &name) {
        views.push_back(std::make_unique<Slot>(&connection, &window, int(views.size()), name));
    };
    add("1");
    wait(3000);
    const double before = megabytes();
    while (views.size() < kSlots)
        add(QString::number(views.size() + 1));
    wait(3000);
    std::printf("each further slot: %.1f MB\n", (megabytes() - before) / (kSlots - 1));

    QStringList arguments{"-v", "error", "-nostdin"}, outputs;
    for (int i = 0; i < kSlots; ++i) {
        arguments << "-i" << url + "/" + QString::number(i + 1);
        outputs << "-map" << QString::number(i) << "-f"
                << "null"
                << "-";
    }
    QProcess ffmpeg;
    ffmpeg.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    ffmpeg.start("ffmpeg", arguments + outputs);
    wait(kWindow * 3); // it looks at each stream for a while before it begins
    const double ours = used(getpid()), theirs = used(ffmpeg.processId());
    wait(kWindow);
    const double we = used(getpid()) - ours, they = used(ffmpeg.processId()) - theirs;
    std::printf("six slots, for ten seconds: %.0f ms of processor time; ffmpeg: %.0f ms (x %.2f)\n", we, they,
                we / they);
    ffmpeg.kill();
    ffmpeg.waitForFinished();

    views.clear();
    std::vector<double> ages;
    for (int i = 0; i < kSlots; ++i) {
        add("s" + QString::number(i));
        views.back()->display.ages = &ages;
    }
    wait(1000);
    ages.clear();
    wait(kWindow);
    std::sort(ages.begin(), ages.end());
    std::printf("from a sent picture to the painted one: %.1f ms, 95 %% within %.1f ms\n",
                ages[ages.size() / 2], ages[ages.size() * 95 / 100]);
    views.clear();
    server.kill();
    server.waitForFinished();
}
