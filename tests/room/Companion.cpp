#include "room/Companion.h"

#include "platform/amf/Amf.h"

#include <QPainter>
#include <QUrlQuery>
#include <QtEndian>

namespace palvant::room {

static constexpr QSize size{640, 360};

Companion::Companion(Kind kind) : m_kind(kind) {
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("The companion can't listen: %s", qPrintable(m_server.errorString()));
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        QTcpSocket *client = m_client = m_server.nextPendingConnection();
        connect(client, &QTcpSocket::readyRead, this, [this, client, bytes = QByteArray()]() mutable {
            bytes += client->readAll();
            try {
                while (!bytes.isEmpty()) {
                    QByteArrayView rest(bytes);
                    const auto message = amf::takeObject3(rest);
                    bytes = rest.toByteArray();
                    take(message.value().members);
                }
            } catch (const amf::EarlyEnd &) {
            }
        });
    });
    connect(&m_timer, &QTimer::timeout, this, &Companion::show);
}

// --- With the client

void Companion::take(const QVariantMap &message) {
    const QString type = message["type"].toString();
    heard += type;
    latest[type] = message;
    if (type == "startDesktopCapture" && answer != Nothing) {
        say("Confirm", {{"isWrongVersion", answer == Outdated}, {"isClosing", false}});
        if (m_kind == Older && answer == Ready)
            capture(true);
    } else if (type == "confirm" && answer == Ready) {
        capture(true);
    } else if (type == "translationStatus" && !message["isOn"].toBool()) {
        capture(false);
    }
}

void Companion::say(const QString &kind, const QVariantMap &members) {
    static const QHash<QString, QString> types{{"Confirm", "confirm"}, {"Status", "translationStatus"}};
    QVariantMap all = members;
    all.insert({{"type", types.value(kind)}, {"uid", "of the companion"}, {"data", {}}});
    write(framed(amf::write3(amf::TypedObject{"drostel.messages." + kind + "Message", all})));
}

// The older version sends the length as a single byte.
QByteArray Companion::framed(const QByteArray &objects) const {
    if (m_kind == Older)
        return char(objects.size()) + objects;
    QByteArray head(sizeof(qint32), 0);
    qToBigEndian(qint32(objects.size()), head.data());
    return head + objects;
}

void Companion::capture(bool on) {
    m_stream.reset();
    m_connection.reset();
    m_timer.stop();
    const QVariantMap &start = latest["startDesktopCapture"];
    if (on && m_kind == Newer)
        publish(start["newParams"].toString());
    else if (m_kind == Older)
        emit captured(start["userId"].toString(), on);
    if (isConnected())
        say("Status", {{"isOn", on}, {"isReady", true}});
}

// --- With the meeting server

// The address ends with the name of the stream. After it come the arguments of the connection, such as
// "conn=S:text".
void Companion::publish(const QString &link) {
    const QString address = QUrlQuery(link.section('?', 1)).queryItemValue("address", QUrl::FullyDecoded);
    const QString place = address.section(' ', 0, 0);
    QVariantList arguments;
    for (const QString &argument : address.split(" conn=").mid(1))
        arguments += argument[0] == 'B' ? QVariant(argument.mid(2) == "1") : QVariant(argument.mid(2));
    m_connection = std::make_unique<rtmp::Connection>();
    m_connection->open(place.section('/', 0, -2), arguments);
    m_stream = std::make_unique<rtmp::Stream>(m_connection.get());
    m_stream->publish(place.section('/', -1));
    m_encoder.begin();
    m_time.start();
    m_timer.start(100);
}

void Companion::show() {
    const quint32 now = quint32(m_time.elapsed());
    QImage screen(size, QImage::Format_RGB32);
    screen.fill(QColor("#54407a"));
    QPainter painter(&screen);
    painter.fillRect(int(now / 10) % size.width(), 0, 80, size.height(), QColor("#fbfaf7"));
    painter.end();
    for (const QByteArray &message : m_encoder.encode(media::Frame(screen), now, {.size = size}))
        m_stream->send(rtmp::MessageType::Video, now, message);
}

} // namespace palvant::room
