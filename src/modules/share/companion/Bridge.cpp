/*
 * Keeps one TCP connection to the companion and carries messages both ways. Outgoing messages are
 * written to the socket as AMF3. Incoming bytes go through the reader, and each message it finds
 * goes first to the responder waiting for its uid, then to the received signal. Failures to
 * connect, send or decode take the same path as notices. Socket and reader are replaced together
 * at each connect, so half a message from an old connection can't mix with a new one.
 */
#include "modules/share/companion/Bridge.h"

#include "lib/log/Guard.h"

#include <QCoreApplication>
#include <QFile>
#include <QHostAddress>
#include <QNetworkProxy>
#include <QXmlStreamReader>

namespace palvant::share {

static const QString settingsFile = "config/drostel-client-config.xml";

Bridge &Bridge::getInstance() {
    // The application object is the parent and deletes the bridge; the pointer then turns null
    // instead of dangling.
    static QPointer<Bridge> bridge;
    if (!bridge)
        bridge = new Bridge;
    return *bridge;
}

Bridge::Bridge() : QObject(QCoreApplication::instance()) {
    settings.read(QCoreApplication::applicationDirPath() + '/' + settingsFile);
}

// The host must be this computer, whatever the file says: only a program here may be asked for the screen.
void Bridge::Settings::read(const QString &path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return;
    QHash<QString, QString> entries;
    QXmlStreamReader xml(&file);
    xml.readNextStartElement();
    while (xml.readNextStartElement()) {
        const QString key = xml.name() == u"entry" ? xml.attributes().value("key").toString() : QString();
        entries.insert(key, xml.readElementText(QXmlStreamReader::IncludeChildElements));
    }
    // Settings are assigned only below this point, so a malformed file leaves them as they were.
    if (xml.hasError())
        return debugOutput(path + ": " + xml.errorString());
    // A port that is missing, not a number or too large gives 0, so 70000 keeps both defaults,
    // while 5000 is used for both companions.
    if (const quint16 port = entries.value("port").toUShort())
        ports = {{Companion::Older, port}, {Companion::Newer, port}};
    const QString hostname = entries.value("hostname");
    if (hostname == "localhost" || QHostAddress(hostname).isLoopback())
        host = hostname;
    if (!entries.value("autoConnect").isEmpty())
        autoConnect = entries.value("autoConnect") == "true";
}

void Bridge::setCompanion(Companion companion) {
    if (std::exchange(m_companion, companion) != companion)
        disconnectFromCompanion();
}

void Bridge::connectToCompanion() {
    if (isConnected())
        return;
    const quint16 port = settings.ports[m_companion];
    log.debug("Trying to connect. Host = {0}, port = {1}", settings.host, port);
    // An attempt still under way doesn't count as connected, so it is dropped here and begun anew.
    close();
    m_reader = MessageReader(m_companion == Companion::Older ? MessageReader::Framing::Count
                                                             : MessageReader::Framing::Length);
    m_socket = new QTcpSocket(this);
    m_socket->setProxy(QNetworkProxy::NoProxy);
    connect(m_socket, &QTcpSocket::readyRead, this, &Bridge::receive);
    connect(m_socket, &QTcpSocket::disconnected, this, [this] { log.debug("Socket closes"); });
    connect(m_socket, &QTcpSocket::errorOccurred, this, [this](QTcpSocket::SocketError error) {
        if (error == QTcpSocket::RemoteHostClosedError)
            return;
        log.debug("IO error. It's ok, just for information. {0}", m_socket->errorString());
        deliver(Notice::of(Notice::CONNECT_FAILURE_ERROR));
    });
    m_socket->connectToHost(settings.host, port);
}

void Bridge::disconnectFromCompanion() {
    log.debug("Trying to disconnect");
    close();
}

void Bridge::close() {
    if (!m_socket)
        return;
    if (isConnected())
        m_socket->flush();
    // The pointer is cleared and the signals are cut first, so a late readyRead can't reach
    // receive(), which reads from m_socket.
    QTcpSocket *socket = std::exchange(m_socket, nullptr);
    socket->disconnect(this);
    socket->disconnectFromHost();
    // After sendLast(), bytes may still be waiting. The socket then lives on until it is
    // unconnected, which comes after they are written or the attempt fails.
    if (socket->bytesToWrite() == 0)
        return socket->deleteLater();
    connect(socket, &QTcpSocket::stateChanged, socket, [socket](QTcpSocket::SocketState state) {
        if (state == QTcpSocket::UnconnectedState)
            socket->deleteLater();
    });
}

void Bridge::sendMessage(const MessagePointer &message, const Responder &responder) {
    log.debug("Sending message... Connected = {0}", isConnected());
    if (!isConnected() && settings.autoConnect)
        connectToCompanion();
    if (responder)
        m_responders.insert(message->uid, responder);
    // connectToHost() doesn't wait, so a connection begun just above is normally not up yet.
    if (!isConnected())
        return deliver(Notice::of(Notice::SERIALIZE_ERROR));
    m_socket->write(amf::write3(message->toObject()));
    m_socket->flush();
}

void Bridge::sendLast(const MessagePointer &message) {
    connectToCompanion();
    // The socket holds these bytes until it is connected, and close() lets it finish.
    m_socket->write(amf::write3(message->toObject()));
    disconnectFromCompanion();
}

void Bridge::receive() {
    const QByteArray bytes = m_socket->readAll();
    log.debug("Receive message. BytesLoaded={0}", bytes.size());
    std::vector<MessagePointer> messages;
    try {
        messages = m_reader.read(bytes);
    } catch (const std::exception &error) {
        debugOutput(error.what());
        disconnectFromCompanion();
        messages = {Notice::of(Notice::DESERIALIZE_ERROR)};
    }
    for (const MessagePointer &message : messages)
        deliver(message);
}

void Bridge::deliver(const MessagePointer &message) {
    guarded(u"Bridge", [&] {
        // The responder is taken out, so it is called once; a later message with the same uid
        // reaches just the signal.
        if (const Responder responder = m_responders.take(message->uid))
            responder(message);
    });
    guarded(u"Bridge", [&] { emit received(message); });
}

} // namespace palvant::share
