#pragma once

#include "platform/rtmp/Server.h"
#include "room/Client.h"

#include <QSet>

#include <vector>

namespace palvant::room {

// What a client sent through "main.call": "chat.chatSay" and its arguments.
struct Command {
    QString name;
    QVariantList arguments;
    QPointer<Client> client;

    explicit operator bool() const { return !name.isEmpty(); }
};

// How connections are received.
enum class Door {
    Open,
    Closed, // rejected
    Silent, // never answered
    HangUp,
    Garbage,
};

// A meeting server on loopback that a test scripts. What the test says stands over what the modules of a room
// answer by themselves.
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

    // Where probes and sign-ins go, followed by "connect" or the name of the room.
    QString address() const;
    QString roomName = "practice"; // with "$", it is a recording

    // At the door: probes only test the address.
    Door probes = Door::Open;
    Door signIns = Door::Open;
    // Sign-ins are refused with this code, whose texts may take further arguments.
    struct Refusal {
        QString code;
        QVariantList arguments{};
        bool toLogin = true;
    };
    std::optional<Refusal> refusal;

    // Answers to a command, from now on. The absent value tells a client that the command failed.
    void answer(const QString &command, const QVariant &value);
    void answer(const QString &command, Handler handler);
    void fail(const QString &command, const QVariant &error = "failed"); // with an error status
    // Leaves it waiting, also for good; release() lets the server see to all that waits.
    void hold(const QString &command);
    void release(const QString &command);

    // Runs a command of a module on every client. Beware of {list}, which is the list itself: one argument
    // that is a list is {QVariant(list)}, or {values(records)} of Wire.h.
    void call(const QString &module, const QString &command, const QVariantList &arguments = {});
    // Ends all connections, after these last bytes.
    void hangUp(const QByteArray &last = {});

    const std::vector<Client *> &clients() const { return m_clients; }
    Client *clientOf(const QString &userId) const;

    // Every connect request that came, probes included.
    struct Arrival {
        QString url;
        QVariantList arguments;
    };
    const std::vector<Arrival> &arrivals() const { return m_arrivals; }

    // The commands that came since the start, or since forget().
    QStringList commands() const;
    const std::vector<Command> &journal() const { return m_journal; }
    void forget();

    // These run the event loop. A command is handed out once: the next call waits for the next one. On
    // time-out it is empty, and what did come is printed.
    Command waitFor(const QString &command, int milliseconds = 10'000);
    Client *waitForClient(int milliseconds = 10'000);
    bool waitUntil(const std::function<bool()> &condition, int milliseconds = 10'000);

    // What no client should do: unknown commands, wrong arguments, failures that it reports of itself.
    const QStringList &complaints() const { return m_complaints; }
    void complain(const QString &complaint);

    // A command that a module of the room answers.
    void know(const QString &command, Handler handler);

signals:
    void entered(palvant::room::Client *client);
    void left(palvant::room::Client *client); // no longer among the clients
    // Somebody's companion, which sends the screen over a line of its own.
    void screenCame(palvant::rtmp::Peer *peer, const QString &userId);
    void commanded(const palvant::room::Command &command);
    void complained(const QString &complaint);

protected:
    // Why this client may not come in, if so.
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
    QStringList m_complaints;
};

} // namespace palvant::room
