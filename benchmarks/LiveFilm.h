#pragma once

#include "platform/media/Av.h"
#include "platform/rtmp/Server.h"
#include "support/Film.h"

#include <QCoreApplication>
#include <QTemporaryDir>

#include <unistd.h>

namespace palvant::benchmark {

constexpr int period = 10000; // milliseconds of each measurement

// Sends a film of 320 by 240 again and again, to all clients. Streams whose names begin with "silent" have no
// sound. The times of the messages are those of the computer's clock, so that a client can tell how old a
// picture is.
inline int serveFilm(int argc, char **argv) {
    const QCoreApplication application(argc, argv);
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
                const bool isSilent = player && player->name().startsWith("silent");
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

// Starts this program a second time, with an argument, so that it runs as that server.
class FilmServer {
public:
    FilmServer() {
        m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        m_process.start(QCoreApplication::applicationFilePath(), {"serve"});
        if (!m_process.waitForReadyRead())
            qFatal("no server");
        url = QString("rtmp://localhost:%1/a").arg(m_process.readLine().trimmed().toInt());
    }
    ~FilmServer() {
        m_process.kill();
        m_process.waitForFinished();
    }

    QString url;

private:
    QProcess m_process;
};

inline void wait(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

// The processor time that the process has taken so far, in milliseconds.
inline double used(qint64 process) {
    QFile file(QString("/proc/%1/stat").arg(process));
    if (!file.open(QFile::ReadOnly))
        return 0;
    const QList<QByteArray> fields = file.readAll().split(' ');
    return (fields[13].toDouble() + fields[14].toDouble()) * 1000 / sysconf(_SC_CLK_TCK);
}

// Compares the processor time of this program, which shows so many streams in this size, with that of ffmpeg,
// which decodes and scales the same streams, but doesn't show them.
inline void compareWithFfmpeg(const QString &url, int streams, const QSize &size) {
    const QString filter =
        QString("scale=%1:%2:flags=bilinear,format=bgr0").arg(size.width()).arg(size.height());
    QStringList arguments{"-v", "error", "-nostdin"}, outputs;
    for (int i = 0; i < streams; ++i) {
        arguments << "-analyzeduration"
                  << "500000"
                  << "-i" << url + "/" + QString::number(i + 1);
        outputs << "-map" << QString::number(i) << "-filter:v" << filter << "-f"
                << "null"
                << "-";
    }
    QProcess ffmpeg;
    ffmpeg.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    ffmpeg.start("ffmpeg", arguments + outputs);
    wait(2000 * streams); // ffmpeg examines each stream for a while before it begins
    const double ours = used(getpid()), theirs = used(ffmpeg.processId());
    wait(period);
    const double we = used(getpid()) - ours, they = used(ffmpeg.processId()) - theirs;
    std::printf("%d slots, for ten seconds: %.0f ms of processor time; ffmpeg: %.0f ms (x %.2f)\n", streams,
                we, they, we / they);
    ffmpeg.kill();
    ffmpeg.waitForFinished();
}

} // namespace palvant::benchmark
