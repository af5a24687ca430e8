#pragma once

#include "platform/rtmp/Message.h"
#include "platform/rtmp/Status.h"

#include <QObject>
#include <QPointer>

#include <functional>

namespace palvant::rtmp {

class Connection;

// One stream of a connection: publishes under a name, or plays a name.
// It asks the server for a stream by itself; what is done before the server has answered follows then.
// When the connection ends, the stream falls silent; isConnected() of the connection tells.
class Stream : public QObject {
    Q_OBJECT
public:
    struct Bytes {
        quint64 audio = 0;
        quint64 video = 0;
        quint64 data = 0;
    };

    explicit Stream(Connection *connection, QObject *parent = nullptr);
    ~Stream() override; // closes it

    void publish(const QString &name, const QString &kind = QStringLiteral("live"));
    // start in seconds: -2 the live stream or else the recording of that name, -1 only live, from 0 only
    // recorded.
    void play(const QString &name, double start = -2);
    void pause();
    void resume();
    void seek(double seconds);
    void close(); // it can publish or play again afterwards

    void receiveAudio(bool receive);
    void receiveVideo(bool receive);
    void setBufferTime(double seconds);
    double bufferTime() const { return m_bufferTime; }

    // An audio, video or data message of the published stream, as it stands.
    void send(MessageType type, quint32 time, const QByteArray &body);
    void sendData(const QString &name, const QVariantList &values = {}, quint32 time = 0);
    // Bytes of the whole connection that the network has not taken yet: pictures, when it is too slow.
    qsizetype unsent() const;

    // What arrived since play().
    const Bytes &bytes() const { return m_bytes; }
    quint32 time() const { return m_time; } // of the latest message, in milliseconds

signals:
    void reported(const palvant::rtmp::Status &status);
    void ended(); // it was closed, or has lost its connection; also before it plays or publishes anew
    // An audio or video message of the played stream.
    void received(const palvant::rtmp::Message &message);
    void dataReceived(const QString &name, const QVariantList &values, quint32 time);

private:
    friend class Connection;
    using Step = std::function<void()>;

    void begin(Step first);
    void attach(quint32 id);
    void then(Step step);
    void command(const QString &name, const QVariantList &arguments);
    void announceBufferTime();
    void handle(const Message &message);
    void handle(const Message &message, const QVariantList &values);
    void lose();

    const QPointer<Connection> m_connection;
    quint32 m_id = 0;    // the server's number for it, while it publishes or plays
    QList<Step> m_steps; // wait for that number
    int m_turn = 0;      // counts its beginnings and ends: a number may come too late
    bool m_receiveAudio = true;
    bool m_receiveVideo = true;
    double m_bufferTime = 0.1;
    Bytes m_bytes;
    quint32 m_time = 0;
};

} // namespace palvant::rtmp
