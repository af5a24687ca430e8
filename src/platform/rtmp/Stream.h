#pragma once

#include "platform/rtmp/Message.h"
#include "platform/rtmp/Status.h"

#include <QObject>
#include <QPointer>

#include <functional>

namespace palvant::rtmp {

class Connection;

// One stream of a connection. It publishes under a name, or plays what was published under a name.
// It asks the server for a stream by itself. What the program does before the server has answered is done
// after the answer. When the connection ends, the stream ends, too.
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
    // start: -2 plays the live stream of that name, or else its recording; -1 plays only a live stream. 0 or
    // more plays only a recording, from that second on.
    void play(const QString &name, double start = -2);
    void pause();
    void resume();
    void seek(double seconds);
    void close(); // it can publish or play again afterwards

    void receiveAudio(bool receive);
    void receiveVideo(bool receive);
    void setBufferTime(double seconds);
    double bufferTime() const { return m_bufferTime; }

    // Sends an audio, video or data message on the published stream, as it is.
    void send(MessageType type, quint32 time, const QByteArray &body);
    void sendData(const QString &name, const QVariantList &values = {}, quint32 time = 0);
    // How many bytes of the whole connection the network has not taken yet. On a slow network these are
    // pictures.
    qsizetype unsent() const;

    // What arrived since play().
    const Bytes &bytes() const { return m_bytes; }
    quint32 time() const { return m_time; } // of the latest message, in milliseconds

signals:
    void reported(const palvant::rtmp::Status &status);
    void ended(); // it was closed, has lost its connection, or is about to play or publish something else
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
    quint32 m_id = 0;    // the server's number for the stream; 0 until it has come, and after the end
    QList<Step> m_steps; // done when that number has come
    int m_turn = 0;      // changes at each beginning and end, to recognise a number that comes too late
    bool m_receiveAudio = true;
    bool m_receiveVideo = true;
    double m_bufferTime = 0.1;
    Bytes m_bytes;
    quint32 m_time = 0;
};

} // namespace palvant::rtmp
