/*
 * Puts a relay server, a sender and a receiver into one process, so that both ends read the same
 * clock and a delay is a plain difference of times. Only connections opened to the address of the
 * line go through it. In the first kind of measurement that is the sender's connection, in the
 * second the listener's. Each measurement builds everything anew, lets it settle, collects values
 * in signal handlers while the event loop runs, and then prints one line.
 */
#include "Measure.h"
#include "Setting.h"
#include "SlowLine.h"
#include "platform/media/Av.h"
#include "platform/media/Camera.h"
#include "platform/media/Microphone.h"
#include "platform/media/Player.h"
#include "platform/media/Publisher.h"
#include "support/Heard.h"
#include "support/Relay.h"

#include <QTcpServer>
#include <QTcpSocket>

#include <span>

#include <netinet/tcp.h>

// First a participant speaks over a slow line, with a picture. Measures how late their speech and their calls
// reach the server, also while something else is uploaded over the line. Then a participant listens over a
// slow line. Measures how late they hear the speech, and how long they hear nothing.

using namespace palvant;
using media::steadyTime;

namespace {

using Line = benchmark::SlowLine;

constexpr int kPeriod = 20000; // milliseconds of each measurement

// The event loop goes on meanwhile, so sockets, timers and the handlers below keep working. A
// plain sleep would stop them.
void wait(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

// Half of the values are below the first result, nine tenths are below the second one.
std::pair<double, double> late(std::vector<double> values) {
    // Without this, the indices below would lie outside. The missing values are printed as "nan".
    if (values.empty())
        return {NAN, NAN};
    std::ranges::sort(values);
    return {values[values.size() / 2], values[values.size() * 9 / 10]};
}

// Publishes the stream "s", with sound from the start and with pictures after show(). The
// constructor returns only when the stream has reported its start, because now() counts from
// there. The publisher is declared after the devices and the stream it uses, so it is destroyed
// before them.
class Speaker {
public:
    Speaker(rtmp::Connection *connection, const media::Camera::Settings &settings) : m_stream(connection) {
        QObject::connect(&m_stream, &rtmp::Stream::reported, &m_stream, [this] { m_start = steadyTime(); });
        m_camera.setSettings(settings);
        m_publisher.setMicrophone(&m_microphone);
        m_stream.publish("s");
        while (m_start == 0)
            wait(10);
    }

    double now() const { return steadyTime() - m_start; } // on the clock of the messages that are sent
    void show() { m_publisher.setCamera(&m_camera); }
    void stop() {
        m_publisher.setCamera(nullptr);
        m_publisher.setMicrophone(nullptr);
    }

private:
    media::Camera m_camera;
    media::Microphone m_microphone;
    rtmp::Stream m_stream;
    media::Publisher m_publisher{&m_stream};
    double m_start = 0;
};

// Nearly all systems send with "cubic". Without this, the connections would send as this system does.
void sendLikeMostSystems() {
    // Tries all low descriptors. The call fails without harm for those that aren't TCP sockets. It
    // reaches only connections that are open by now, which is why the upload calls it once it is
    // connected.
    for (int descriptor = 0; descriptor < 1000; ++descriptor)
        setsockopt(descriptor, IPPROTO_TCP, TCP_CONGESTION, "cubic", 5);
}

// Sends as much as the system lets through, as a backup does.
class Upload {
public:
    Upload() {
        m_server.listen(QHostAddress::LocalHost);
        QObject::connect(&m_server, &QTcpServer::newConnection, &m_server, [this] {
            QTcpSocket *socket = m_server.nextPendingConnection();
            // The data is read and dropped. If it stayed, the receiver's window would fill up and
            // the upload would stop.
            QObject::connect(socket, &QTcpSocket::readyRead, socket, [socket] { socket->readAll(); });
        });
        QObject::connect(&m_socket, &QTcpSocket::connected, [this] {
            sendLikeMostSystems();
            send();
        });
        QObject::connect(&m_socket, &QTcpSocket::bytesWritten, [this] { send(); });
        m_socket.connectToHost(Line::kServers, m_server.serverPort());
    }

private:
    void send() {
        // Writes the next 64 kB only when Qt has passed on everything, so what waits is in the
        // system's buffer and the memory doesn't grow.
        if (m_socket.bytesToWrite() == 0)
            m_socket.write(QByteArray(1 << 16, 'x'));
    }

    QTcpServer m_server;
    QTcpSocket m_socket;
};

void speak(const char *name, const Line::Kind &kind, bool isSeen, bool hasUpload = false) {
    test::Relay relay;
    const Line line(kind);
    std::vector<double> calls, speech;
    QObject::connect(&relay.server, &rtmp::Server::requested, [&](rtmp::Peer *peer) {
        QObject::connect(peer, &rtmp::Peer::called, [&](const rtmp::Call &call) {
            // Each call carries the time at which it was made as its first argument.
            calls.push_back(steadyTime() - call.arguments.first().toDouble());
        });
    });
    rtmp::Stream played(&relay.connection);
    played.play("s");
    rtmp::Connection connection;
    connection.open(QString("rtmp://%1:%2/a").arg(Line::kServers).arg(relay.port()));
    // This gives a key frame of 13 kB each second, and other pictures of 2 kB.
    media::Camera::Settings settings;
    // A key frame of 13 kB keeps a line of 25 bytes per millisecond busy for 520 ms, and speech
    // has to share the line with it.
    settings.size = {640, 480};
    settings.quality = 100;
    settings.useH264 = false;
    Speaker speaker(&connection, settings);
    if (isSeen)
        speaker.show();
    std::optional<Upload> upload;
    if (hasUpload) {
        upload.emplace();
        wait(10000); // it fills the line first
    }
    int pictures = 0, lost = 0;
    std::optional<quint32> latest;
    // Connected only now, so nothing from the start or from the filling of the line is counted.
    QObject::connect(&played, &rtmp::Stream::received, [&](const rtmp::Message &message) {
        if (message.type == rtmp::MessageType::Video) {
            ++pictures;
            return;
        }
        speech.push_back(speaker.now() - message.time);
        // Pieces of speech are 20 ms apart. After 100, a piece at 160 gives 60 / 20 - 1 = 2 lost
        // ones. The first piece is compared with a time 20 ms before it, which gives none.
        lost += int(std::lround((message.time - latest.value_or(message.time - 20)) / 20.)) - 1;
        latest = message.time;
    });
    QTimer caller;
    QObject::connect(&caller, &QTimer::timeout, [&] { connection.call("tell", {steadyTime()}); });
    caller.start(210);
    wait(kPeriod);
    // Taken before the last wait, so pictures that come late don't raise the rate. Speech and
    // calls still on their way do count, or else the slowest would be missing.
    const double rate = pictures * 1000. / kPeriod;
    caller.stop();
    speaker.stop();
    wait(3000);
    std::printf(
        "%-30s speech comes after %.0f ms, 90 %% within %.0f, %d of %zu pieces lost; calls %.0f, %.0f; "
        "%.1f pictures a second\n",
        name, late(speech).first, late(speech).second, lost, speech.size(), late(calls).first,
        late(calls).second, rate);
}

// Here the speaker uses the relay's own connection, and only the player is behind the line. The
// speaker starts when the relay has a player.
void listen(const char *name, const Line::Kind &kind) {
    test::Relay relay;
    const Line line(kind);
    rtmp::Connection connection;
    connection.open(QString("rtmp://%1:%2/a").arg(Line::kServers).arg(relay.port()));
    rtmp::Stream played(&connection);
    media::Player player(&played);
    played.play("s");
    while (relay.players.isEmpty())
        wait(10);
    Speaker speaker(&relay.connection, {.bitRate = 100});
    speaker.show();
    wait(5000);

    std::vector<double> delays;
    constexpr int kStep = media::Speaker::kMixedRate / 100; // 10 ms
    int silent = 0, gaps = 0;
    bool isSilent = false;
    std::vector<float> heard;
    // Begins at the present end of the mix, so earlier sound is left out.
    qint64 next = media::Speaker::instance().mixed();
    QTimer listener;
    QObject::connect(&listener, &QTimer::timeout, [&] {
        // The player's time is in seconds, the speaker's in milliseconds: 8000 against 7.7 is a
        // delay of 300 ms.
        delays.push_back(speaker.now() - player.time() * 1000);
        const std::vector<float> latest = media::Speaker::instance().mixedSince(next);
        heard.insert(heard.end(), latest.begin(), latest.end());
        // Takes whole steps of 10 ms and keeps the rest for the next tick.
        for (; heard.size() >= kStep; heard.erase(heard.begin(), heard.begin() + kStep)) {
            const bool wasSilent =
                std::exchange(isSilent, test::loudness(std::span(heard).first(kStep)) < 0.02);
            silent += isSilent;
            // A gap counts once, where sound turns into silence. Loud, silent, silent, loud,
            // silent gives two gaps and 30 ms. The state is kept between ticks, so a long gap
            // isn't counted twice.
            gaps += isSilent && !wasSilent;
        }
    });
    listener.start(50);
    wait(kPeriod);
    std::printf("%-30s speech is heard after %.0f ms, 90 %% within %.0f; %d gaps, %d ms of %d\n", name,
                late(delays).first, late(delays).second, gaps, silent * 10, kPeriod);
}

} // namespace

int main(int argc, char **argv) {
    // This may start the program again, and the new network holds only for this thread and those
    // it starts later. So it comes before the application.
    Line::prepare(argv[0]);
    const benchmark::Setting setting(argc, argv);
    // Each result shows as soon as it is printed, also when the output goes into a pipe.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    // The rate is in bytes per millisecond: 25 * 8 = 200 kbit/s. The last kind stands still for
    // 300 ms of every 3000.
    const Line::Kind good{.rate = 1e6}, fair{.rate = 250, .delay = 25}, slow{.rate = 25, .delay = 150},
        bad{.rate = 25, .delay = 150, .stall = 300, .every = 3000};
    speak("a good line", good, true);
    speak("2 Mbit/s", fair, true);
    speak("200 kbit/s, without pictures", slow, false);
    speak("200 kbit/s", slow, true);
    speak("200 kbit/s that stalls", bad, true);
    // Up to 800 ms of packets may wait here, about 100 kB at this rate. The upload fills that
    // queue, and speech has to wait in it too.
    speak("1 Mbit/s, beside an upload", {.rate = 125, .delay = 50, .full = 800}, true, true);
    speak("5 Mbit/s, beside an upload", {.rate = 625, .delay = 20, .full = 500}, true, true);
    listen("a good line", good);
    listen("200 kbit/s", slow);
    listen("200 kbit/s that stalls", bad);
}
