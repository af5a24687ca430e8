#pragma once

#include "platform/rtmp/Command.h"
#include "platform/rtmp/Link.h"

#include <QObject>

#include <functional>

namespace palvant::rtmp {

// One end of a conversation over a link: the client's or the server's. It numbers the calls, and finds the
// call to which an answer belongs. Its signals come from the event loop, in the order in which the messages
// came. Each of them may delete the session.
class Session : public QObject {
    Q_OBJECT
public:
    using Answer = std::function<void(const QVariant &)>;

    Session(Transport *transport, Handshake::Side side, QObject *parent = nullptr);

    // The connect request and its answer are always AMF 0. All other commands of a client wait until the
    // server has accepted the client.
    void connectTo(const QVariantMap &object, const QVariantList &arguments);
    void answerConnect(const Command &answer);
    void accepted(Command::Encoding encoding);

    void call(const QString &method, const QVariantList &arguments, Answer result, Answer failure);
    void send(const Command &command);
    void send(const Message &message);
    void write(const QByteArray &garbage);
    qsizetype unsent() const { return m_link.unsent(); }

    // Returns the failure functions of all calls that have no answer yet.
    QList<Answer> takeFailures();

    // Calls the function, if there is one. An exception is only logged, since it must not reach the event
    // loop.
    static void run(const Answer &answer, const QVariant &value);

signals:
    void connectAnswered(bool accepted, const QVariant &info);
    void called(const palvant::rtmp::Command &command);
    void received(const palvant::rtmp::Message &message); // audio or video
    void dataReceived(const palvant::rtmp::Message &message, const QVariantList &values);
    void ended(const QString &reason);

private:
    static constexpr double kConnectNumber = 1;

    struct OpenCall {
        Answer result;
        Answer failure;
    };

    double number(Answer result, Answer failure);
    void plan();
    void work();
    void handle(const Message &message);
    void handle(const Command &command);

    Link m_link;
    bool m_isPlanned = false;
    std::optional<Command> m_large;              // was read and is carried out in the next turn
    std::optional<Command::Encoding> m_encoding; // empty until the client is accepted
    QList<Command> m_waiting;
    std::map<double, OpenCall> m_calls;
    double m_latest = kConnectNumber;
};

} // namespace palvant::rtmp
