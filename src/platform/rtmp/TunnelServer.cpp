#include "platform/rtmp/TunnelServer.h"

#include <QTcpSocket>
#include <QUuid>

namespace palvant::rtmp {

static constexpr std::chrono::seconds kPatience{10}; // the next request has to come within this time
static constexpr int kLongestSilence = 33;
static constexpr qsizetype kGreatestHead = 1 << 14;
static constexpr qsizetype kGreatestBody = 16 << 20;

TunnelEnd::TunnelEnd() {
    connect(&m_patience, &QTimer::timeout, this, &TunnelEnd::end);
    m_patience.start(kPatience);
}

void TunnelEnd::leave() {
    if (m_ended || m_outgoing.isEmpty()) {
        delete this;
        return;
    }
    m_left = true;
    linger();
}

QByteArray TunnelEnd::exchange(const QByteArray &bytes) {
    m_patience.start(kPatience);
    m_silence = m_outgoing.isEmpty() ? std::min(2 * m_silence, kLongestSilence) : 1;
    m_incoming += bytes;
    emit changed();
    if (m_left)
        deleteLater();
    return char(m_silence) + std::exchange(m_outgoing, {});
}

void TunnelEnd::end() {
    m_ended = true;
    emit changed();
}

void TunnelServer::serve(QTcpSocket *socket) {
    socket->setParent(this);
    connect(socket, &QTcpSocket::readyRead, this, [this, socket] { read(socket); });
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    read(socket);
}

// Answers all requests that have come completely.
void TunnelServer::read(QTcpSocket *socket) {
    for (;;) {
        const QByteArray waiting = socket->peek(kGreatestHead);
        const qsizetype end = waiting.indexOf("\r\n\r\n");
        if (end < 0) {
            if (waiting.size() == kGreatestHead)
                socket->abort();
            return;
        }
        static const QRegularExpression pattern("^POST (\\S+) .*\r\ncontent-length: *(\\d+)",
                                                QRegularExpression::CaseInsensitiveOption |
                                                    QRegularExpression::DotMatchesEverythingOption);
        const auto head = pattern.match(QString::fromLatin1(waiting.left(end)));
        const qsizetype length = head.captured(2).toLongLong();
        if (!head.hasMatch() || length > kGreatestBody)
            return socket->abort();
        if (socket->bytesAvailable() < end + 4 + length)
            return;
        socket->skip(end + 4);
        const auto body = answer(head.captured(1), socket->read(length));
        socket->write(body ? "HTTP/1.1 200 OK\r\n" : "HTTP/1.1 404 Not Found\r\n");
        socket->write("Content-Type: application/x-fcs\r\nCache-Control: no-cache\r\nContent-Length: " +
                      QByteArray::number(body.value_or("").size()) + "\r\n\r\n" + body.value_or(""));
    }
}

std::optional<QByteArray> TunnelServer::answer(const QString &path, const QByteArray &body) {
    const QStringList parts = path.split('/'); // "", the action, the name of the connection, a number
    if (parts.value(1) == "open") {
        const QString name = QUuid::createUuid().toString(QUuid::Id128);
        auto *end = new TunnelEnd;
        m_ends[name] = end;
        emit opened(end);
        return name.toLatin1() + '\n';
    }
    const QPointer<TunnelEnd> end = m_ends.value(parts.value(2));
    if (!end) {
        m_ends.remove(parts.value(2));
        return {};
    }
    const QByteArray answer = end->exchange(parts.value(1) == "send" ? body : QByteArray());
    if (parts.value(1) == "close")
        end->end();
    return answer;
}

} // namespace palvant::rtmp
