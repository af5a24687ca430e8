#include "room/MeetingServer.h"

#include "lib/log/Errors.h"

#include <QCoreApplication>
#include <QTimer>

namespace palvant::room {

namespace {

const QByteArray GARBAGE =
    QByteArray::fromHex("ff00ff00deadbeef0102030405060708090a0b0c0d0e0f10").repeated(40);

// Thrown by a handler to answer with an error status.
struct Failure {
    QVariant error;
};

} // namespace

MeetingServer::MeetingServer(QObject *parent) : QObject(parent) {
    connect(&m_server, &rtmp::Server::requested, this, &MeetingServer::receive);
    if (!m_server.listen())
        qFatal("The meeting server found no free port");
}

MeetingServer::~MeetingServer() = default;

QString MeetingServer::address() const {
    return QString("rtmp://127.0.0.1:%1/meeting/").arg(m_server.port());
}

// --- At the door

void MeetingServer::receive(rtmp::Peer *peer) {
    m_arrivals.push_back({peer->url(), peer->arguments()});
    const QString name = peer->url().section('/', -1);
    const bool isProbe = name == "connect";
    switch (isProbe ? probes : signIns) {
    case Door::Open:
        break;
    case Door::Closed:
        peer->reject("Closed");
        return;
    case Door::Silent:
        return;
    case Door::HangUp:
        peer->hangUp();
        return;
    case Door::Garbage:
        peer->hangUp(GARBAGE);
        return;
    }
    if (isProbe) {
        if (peer->arguments() != QVariantList{QVariant(QVariantList())})
            complain("A probe takes one argument, an empty list");
        peer->accept();
    } else if (name == roomName && peer->arguments().value(0).toString().startsWith("dsk_")) {
        peer->accept();
        emit screenCame(peer, peer->arguments().at(0).toString().mid(4));
    } else if (name == roomName) {
        signIn(peer);
    } else {
        complain("There is no room " + name);
        peer->reject("No such room");
    }
}

void MeetingServer::signIn(rtmp::Peer *peer) {
    const QVariantList values = peer->arguments().value(0).toList().value(0).toList();
    const bool isNested = peer->arguments().size() == 1 && peer->arguments().at(0).toList().size() == 1;
    const qsizetype count = roomName.contains('$') ? 2 : 9;
    bool isRight = isNested && values.size() == count;
    for (qsizetype i = 0; i < values.size(); ++i)
        isRight &= values.at(i).typeId() == (i == 4 ? QMetaType::Bool : QMetaType::QString);
    if (!isRight)
        complain(QString("These are not the %1 values of a sign-in").arg(count));

    auto *client = new Client(peer, values, this);
    if (const std::optional<Refusal> no = refusal ? refusal : refuse(*client)) {
        client->call("authorization", "authError", QVariantList{no->toLogin, no->code} + no->arguments);
        peer->reject(no->code);
        client->deleteLater();
        return;
    }
    connect(peer, &rtmp::Peer::called, client,
            [this, client](const rtmp::Call &call) { take(client, call); });
    connect(peer, &rtmp::Peer::closed, client, [this, client] {
        std::erase(m_clients, client);
        emit left(client);
        client->deleteLater();
    });
    peer->accept();
    m_clients.push_back(client);
    emit entered(client);
}

std::optional<MeetingServer::Refusal> MeetingServer::refuse(Client &) {
    return {};
}

// --- Commands

void MeetingServer::take(Client *client, const rtmp::Call &call) {
    const QVariantList &sent = call.arguments;
    if (call.method != "main.call" || sent.size() != 2 || sent.at(0).typeId() != QMetaType::QString ||
        sent.at(1).typeId() != QMetaType::QVariantList) {
        complain("This is no call of a module: " + call.method);
        call.fail("No such method");
        return;
    }
    const Command command{sent.at(0).toString(), sent.at(1).toList(), client};
    m_journal.push_back(command);
    m_handedOut.push_back(false);
    emit commanded(command);
    if (const auto held = m_held.find(command.name); held != m_held.end())
        held->push_back({command, call});
    else if (m_isSlow)
        m_onTheWay.push_back({command, call});
    else
        run(command, call);
}

void MeetingServer::run(const Command &command, const rtmp::Call &call) {
    const Handler known = m_known.value(command.name);
    const Handler handler = m_scripts.value(command.name, known);
    if (!handler) {
        complain("Unknown command " + command.name);
        call.answer({});
        return;
    }
    try {
        call.answer(handler(command));
    } catch (const Failure &failure) {
        call.fail(failure.error);
    } catch (const Error &error) {
        complain(command.name + ": " + error.message());
        call.answer({});
    }
}

void MeetingServer::know(const QString &command, Handler handler) {
    m_known[command] = std::move(handler);
}

void MeetingServer::complain(const QString &complaint) {
    m_complaints.append(complaint);
    emit complained(complaint);
}

// --- What a test says

void MeetingServer::answer(const QString &command, const QVariant &value) {
    answer(command, [value](const Command &) { return value; });
}

void MeetingServer::answer(const QString &command, Handler handler) {
    m_scripts[command] = std::move(handler);
}

void MeetingServer::fail(const QString &command, const QVariant &error) {
    answer(command, [error](const Command &) -> QVariant { throw Failure{error}; });
}

void MeetingServer::hold(const QString &command) {
    m_held[command];
}

void MeetingServer::release(const QString &command) {
    for (const Held &held : m_held.take(command)) {
        if (held.command.client)
            run(held.command, held.call);
    }
}

void MeetingServer::delay(bool isSlow) {
    m_isSlow = isSlow;
    while (!isSlow && !m_onTheWay.empty())
        arrive();
}

void MeetingServer::arrive(bool isRefused) {
    if (m_onTheWay.empty())
        return;
    const Held first = m_onTheWay.front();
    m_onTheWay.pop_front();
    if (isRefused)
        first.call.fail("refused");
    else if (first.command.client)
        run(first.command, first.call);
}

void MeetingServer::act(Client &client, const QString &command, const QVariantList &arguments) {
    m_known.value(command)({command, arguments, &client});
}

void MeetingServer::call(const QString &module, const QString &command, const QVariantList &arguments) {
    for (Client *client : m_clients)
        client->call(module, command, arguments);
}

void MeetingServer::hangUp(const QByteArray &last) {
    for (Client *client : std::vector(m_clients)) {
        if (client->peer())
            client->peer()->hangUp(last);
    }
}

Client *MeetingServer::clientOf(const QString &userId) const {
    const auto found = std::ranges::find(m_clients, userId, &Client::userId);
    return found == m_clients.end() ? nullptr : *found;
}

// --- Waiting

QStringList MeetingServer::commands() const {
    QStringList names;
    for (const Command &command : m_journal)
        names.append(command.name);
    return names;
}

void MeetingServer::forget() {
    m_journal.clear();
    m_handedOut.clear();
}

Command MeetingServer::waitFor(const QString &name, int milliseconds) {
    Command found;
    const bool came = waitUntil(
        [&] {
            for (std::size_t i = 0; i < m_journal.size(); ++i) {
                if (m_journal[i].name == name && !m_handedOut[i]) {
                    m_handedOut[i] = true;
                    found = m_journal[i];
                    return true;
                }
            }
            return false;
        },
        milliseconds);
    if (!came)
        qWarning("No %s came. These did: %s", qPrintable(name), qPrintable(commands().join(", ")));
    return found;
}

Client *MeetingServer::waitForClient(int milliseconds) {
    return waitUntil([this] { return !m_clients.empty(); }, milliseconds) ? m_clients.back() : nullptr;
}

bool MeetingServer::waitUntil(const std::function<bool()> &condition, int milliseconds) {
    QTimer end;
    end.setSingleShot(true);
    end.start(milliseconds);
    while (!condition()) {
        if (!end.isActive()) {
            test::losePatience();
            return false;
        }
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

} // namespace palvant::room
