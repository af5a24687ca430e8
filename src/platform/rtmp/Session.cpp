#include "platform/rtmp/Session.h"

#include "platform/amf/Amf.h"

#include <QDeadlineTimer>
#include <QPointer>

namespace palvant::rtmp {

static constexpr quint32 kChunkSize = 1024;
static constexpr std::chrono::milliseconds kTurn{10};
static constexpr qsizetype kLarge = 1 << 16; // in bytes

Session::Session(Transport *transport, Handshake::Side side, QObject *parent)
    : QObject(parent), m_link(transport, side) {
    // A server may call the client before it accepts or refuses, for example to say why it refuses.
    if (side == Handshake::Side::Server)
        m_encoding = Command::Encoding::Amf0;
    connect(transport, &Transport::changed, this, &Session::plan);
    connect(
        transport, &Transport::freed, this, [this] { m_link.sendPictures(); }, Qt::QueuedConnection);
    plan();
}

void Session::connectTo(const QVariantMap &object, const QVariantList &arguments) {
    m_link.send(Command{"connect", kConnectNumber, object, arguments}.write(Command::Encoding::Amf0));
}

void Session::answerConnect(const Command &answer) {
    m_link.send(answer.write(Command::Encoding::Amf0));
}

void Session::accepted(Command::Encoding encoding) {
    m_encoding = encoding;
    m_link.send(MessageType::ChunkSize, kChunkSize);
    for (const Command &command : std::exchange(m_waiting, {}))
        send(command);
}

void Session::call(const QString &method, const QVariantList &arguments, Answer result, Answer failure) {
    send(Command{method, number(std::move(result), std::move(failure)), {}, arguments});
}

void Session::send(const Command &command) {
    if (m_encoding)
        m_link.send(command.write(*m_encoding));
    else
        m_waiting.append(command);
}

void Session::send(const Message &message) {
    m_link.send(message);
}

void Session::write(const QByteArray &garbage) {
    m_link.write(garbage);
}

double Session::number(Answer result, Answer failure) {
    if (!result && !failure)
        return 0;
    m_calls[++m_latest] = {std::move(result), std::move(failure)};
    return m_latest;
}

QList<Session::Answer> Session::takeFailures() {
    QList<Answer> failures;
    for (auto &[number, call] : std::exchange(m_calls, {}))
        if (call.failure)
            failures.append(std::move(call.failure));
    return failures;
}

void Session::run(const Answer &answer, const QVariant &value) {
    try {
        if (answer)
            answer(value);
    } catch (const std::exception &error) {
        qWarning("A handler of the connection failed: %s", error.what());
    }
}

void Session::plan() {
    if (!std::exchange(m_isPlanned, true))
        QMetaObject::invokeMethod(this, &Session::work, Qt::QueuedConnection);
}

// Handles the messages that have come. After a while it lets other events go first, so that the program also
// reacts to the participant when there are many messages. A large command is read in one turn and carried out
// in the next one.
void Session::work() {
    const QPointer<Session> alive = this;
    const QDeadlineTimer end(kTurn);
    m_isPlanned = false;
    if (m_large) {
        plan();
        const auto command = std::make_shared<const Command>(*std::exchange(m_large, {}));
        // Deleting it takes a while, too. So this is done in another turn.
        QMetaObject::invokeMethod(
            this, [command] {}, Qt::QueuedConnection);
        return handle(*command);
    }
    while (const auto message = m_link.take()) {
        try {
            handle(*message);
        } catch (const amf::DecodeError &error) {
            qWarning("A message makes no sense: %s", error.what());
        }
        if (!alive)
            return;
        if (end.hasExpired() || m_large)
            return plan();
    }
    if (m_link.hasEnded())
        emit ended(m_link.reason());
}

void Session::handle(const Message &message) {
    switch (message.type) {
    case MessageType::Audio:
    case MessageType::Video:
        emit received(message);
        break;
    case MessageType::Data0:
    case MessageType::Data3:
        emit dataReceived(message, readValues(message));
        break;
    case MessageType::Command0:
    case MessageType::Command3:
        if (Command command = Command::read(message); message.body.size() < kLarge)
            handle(command);
        else
            m_large = std::move(command);
        break;
    default:
        break;
    }
}

void Session::handle(const Command &command) {
    const bool isResult = command.name == "_result";
    const QVariant value = command.arguments.value(0);
    if (!isResult && command.name != "_error") {
        emit called(command);
    } else if (command.number == kConnectNumber) {
        emit connectAnswered(isResult, value);
    } else if (const auto open = m_calls.find(command.number); open != m_calls.end()) {
        const OpenCall call = std::move(open->second);
        m_calls.erase(open);
        run(isResult ? call.result : call.failure, value);
    }
}

} // namespace palvant::rtmp
