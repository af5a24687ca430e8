#pragma once

#include "platform/rtmp/Server.h"
#include "room/Client.h"
#include "support/Patience.h"

#include <QSet>

#include <deque>
#include <vector>

namespace palvant::room {

// A command that a client has sent with "main.call", for example "chat.chatSay", and its arguments.
struct Command {
    QString name;
    QVariantList arguments;
    QPointer<Client> client;

    explicit operator bool() const { return !name.isEmpty(); }
};

// What happens to a new connection.
enum class Door {
    Open,
    Closed, // rejected
    Silent, // never answered
    HangUp,
    Garbage,
};

// A meeting server on this computer. A test can tell it what to answer. Without that, the modules of the room
// answer.
//
//     server.answer("personalData.getUserId", "42");
//     server.hold("chat.getClientChats");
//     ... the client connects to server.address() ...
//     QVERIFY(server.waitFor("chat.getClientChats"));
//     server.release("chat.getClientChats");
//     server.call("chat", "removeChat", {"7"});
//     QCOMPARE(server.commands(), (QStringList{"personalData.getUserId", "chat.getClientChats"}));
//     QCOMPARE(server.complaints(), QStringList());
class MeetingServer : public QObject {
    Q_OBJECT
public:
    using Handler = std::function<QVariant(const Command &)>;

    explicit MeetingServer(QObject *parent = nullptr);
    ~MeetingServer() override;

    // The address for clients. They add "connect" to it to test the connection, or the name of the room to
    // sign in.
    QString address() const;
    QString roomName = "practice"; // with "$", it is a recording

    // What happens to connections that only test the address, and to those that sign in.
    Door probes = Door::Open;
    Door signIns = Door::Open;
    // If this is set, sign-ins are refused with this code. The arguments are for the text that belongs to the
    // code.
    struct Refusal {
        QString code;
        QVariantList arguments{};
        bool toLogin = true;
    };
    std::optional<Refusal> refusal;

    // Sets the answer to a command from now on. An invalid value tells the client that the command has
    // failed.
    void answer(const QString &command, const QVariant &value);
    void answer(const QString &command, Handler handler);
    void fail(const QString &command, const QVariant &error = "failed"); // with an error status
    // From now on, this command isn't answered. release() answers all that have come since then, and those
    // that follow.
    void hold(const QString &command);
    void release(const QString &command);
    // From now on, commands are on their way for long, as over a slow line. arrive() lets the first of them
    // arrive, or refuses it. With false, all of them arrive, and later ones come at once again.
    void delay(bool isSlow);
    void arrive(bool isRefused = false);
    // Does what a client would cause with this command.
    void act(Client &client, const QString &command, const QVariantList &arguments);

    // Calls a command of a module in every client. If one of the arguments is a list, write {QVariant(list)}
    // or, with Wire.h, {values(records)}: {list} would mean that the list holds the arguments.
    void call(const QString &module, const QString &command, const QVariantList &arguments = {});
    // Sends these last bytes, and ends all connections.
    void hangUp(const QByteArray &last = {});

    const std::vector<Client *> &clients() const { return m_clients; }
    Client *clientOf(const QString &userId) const;

    // All connections that clients have asked for, also those that only tested the address.
    struct Arrival {
        QString url;
        QVariantList arguments;
    };
    const std::vector<Arrival> &arrivals() const { return m_arrivals; }

    // The commands that came since the start, or since forget().
    QStringList commands() const;
    const std::vector<Command> &journal() const { return m_journal; }
    void forget();

    // These functions wait, and run the event loop meanwhile. waitFor() returns each command only once, so
    // the next call waits for the next command of this name. After the time-out it returns an empty command,
    // and prints those that did come.
    Command waitFor(const QString &command, int milliseconds = test::patience);
    Client *waitForClient(int milliseconds = test::patience);
    bool waitUntil(const std::function<bool()> &condition, int milliseconds = test::patience);

    // What clients have done wrong: unknown commands, wrong arguments, and errors that they have reported
    // themselves.
    const QStringList &complaints() const { return m_complaints; }
    void complain(const QString &complaint);

    // Sets the function with which a module of the room answers a command.
    void know(const QString &command, Handler handler);

signals:
    void entered(palvant::room::Client *client);
    void left(palvant::room::Client *client); // it isn't in clients() any more
    // The companion of a participant has connected. It sends the desktop over a connection of its own.
    void screenCame(palvant::rtmp::Peer *peer, const QString &userId);
    void commanded(const palvant::room::Command &command);
    void complained(const QString &complaint);

protected:
    // Returns a refusal if this client may not come in.
    virtual std::optional<Refusal> refuse(Client &client);

private:
    struct Held {
        Command command;
        rtmp::Call call;
    };

    void receive(rtmp::Peer *peer);
    void signIn(rtmp::Peer *peer);
    void take(Client *client, const rtmp::Call &call);
    void run(const Command &command, const rtmp::Call &call);

    rtmp::Server m_server;
    std::vector<Client *> m_clients;
    std::vector<Arrival> m_arrivals;
    std::vector<Command> m_journal;
    std::vector<bool> m_handedOut;
    QHash<QString, Handler> m_known;
    QHash<QString, Handler> m_scripts;
    QHash<QString, std::vector<Held>> m_held;
    bool m_isSlow = false;
    std::deque<Held> m_onTheWay;
    QStringList m_complaints;
};

} // namespace palvant::room
