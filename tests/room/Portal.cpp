#include "room/Portal.h"

#include <QXmlStreamWriter>

namespace palvant::room {

namespace {

QString decoded(QByteArray text) {
    return QString::fromUtf8(QByteArray::fromPercentEncoding(text.replace('+', ' ')));
}

QMap<QString, QString> formOf(const QByteArray &body) {
    QMap<QString, QString> form;
    for (const QByteArray &entry : body.split('&')) {
        const qsizetype equals = entry.indexOf('=');
        if (equals > 0)
            form[decoded(entry.first(equals))] = decoded(entry.sliced(equals + 1));
    }
    return form;
}

QMap<QString, QString> partsOf(const QByteArray &body, QByteArray &file) {
    static const QRegularExpression name("; name=\"([^\"]*)\"");
    QMap<QString, QString> form;
    const QByteArray boundary = "\r\n" + body.first(body.indexOf("\r\n"));
    for (qsizetype at = 0, end; (end = body.indexOf(boundary, at)) >= 0; at = end + boundary.size()) {
        const qsizetype value = body.indexOf("\r\n\r\n", at) + 4;
        const QString head = QString::fromUtf8(body.sliced(at, value - at));
        const QString part = name.match(head).captured(1);
        form[part] = QString::fromUtf8(body.sliced(value, end - value));
        if (part == "file")
            file = body.sliced(value, end - value);
    }
    return form;
}

Portal::Reply document(const std::function<void(QXmlStreamWriter &)> &write) {
    Portal::Reply reply;
    QXmlStreamWriter xml(&reply.body);
    xml.writeStartDocument();
    xml.writeStartElement("response");
    write(xml);
    xml.writeEndDocument();
    return reply;
}

} // namespace

Portal::Reply Portal::Reply::error(const QString &code) {
    return document([&](QXmlStreamWriter &xml) { xml.writeTextElement("error", code); });
}

Portal::Reply Portal::Reply::redirect(const QString &to, int status) {
    return {.status = status, .location = to};
}

Portal::Portal(QObject *parent) : QObject(parent) {
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("The portal found no free port");
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *socket = m_server.nextPendingConnection()) {
            connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
            connect(socket, &QTcpSocket::readyRead, this,
                    [this, socket, bytes = QByteArray()]() mutable { read(socket, bytes); });
        }
    });
}

QString Portal::address() const {
    return QString("http://127.0.0.1:%1/").arg(m_server.serverPort());
}

void Portal::next(const Reply &reply) {
    m_next.push_back(reply);
}

void Portal::hold() {
    m_holds = true;
}

void Portal::release() {
    m_holds = false;
    for (const Waiting &waiting : std::exchange(m_waiting, {}))
        answer(waiting);
}

void Portal::read(QTcpSocket *socket, QByteArray &bytes) {
    bytes += socket->readAll();
    const qsizetype end = bytes.indexOf("\r\n\r\n");
    if (end < 0)
        return;
    Request request;
    const QList<QByteArray> lines = bytes.first(end).split('\n');
    request.method = lines.first().split(' ').value(0);
    request.path = lines.first().split(' ').value(1);
    for (const QByteArray &line : lines.sliced(1)) {
        const qsizetype colon = line.indexOf(':');
        request.headers[QString(line.first(qMax(colon, 0))).toLower()] = line.sliced(colon + 1).trimmed();
    }
    request.body = bytes.sliced(end + 4);
    if (request.body.size() < request.headers.value("content-length").toLongLong())
        return;
    bytes.clear();
    if (request.headers.value("content-type").startsWith("application/x-www-form-urlencoded"))
        request.form = formOf(request.body);
    else if (request.headers.value("content-type").startsWith("multipart/form-data"))
        request.form = partsOf(request.body, request.file);

    m_requests.push_back(request);
    const Waiting waiting{socket, request};
    if (m_holds && request.method == "POST")
        m_waiting.push_back(waiting);
    else
        answer(waiting);
    emit requested(request);
}

Portal::Reply Portal::replyTo(const Request &request) const {
    if (request.method == "GET")
        return files.value(request.path.section('?', 0, 0), {.status = 404});
    const QString action = request.form.value("doaction");
    if (actions.contains(action))
        return actions[action](request);
    if (action != "GetMobileInitialData")
        return {.status = 400};
    if (!code.isEmpty() && request.form.value("code") != code)
        return Reply::error("notFound");
    return document([this](QXmlStreamWriter &xml) {
        xml.writeStartElement("initial_data");
        for (const auto &[name, value] : parameters.asKeyValueRange())
            xml.writeTextElement(name, value);
    });
}

void Portal::answer(const Waiting &waiting) {
    if (!waiting.socket)
        return;
    Reply reply;
    if (waiting.request.method == "POST" && !m_next.empty()) {
        reply = m_next.front();
        m_next.pop_front();
    } else {
        reply = replyTo(waiting.request);
    }
    if (reply.status == 0) {
        waiting.socket->abort();
        return;
    }
    QByteArray head = "HTTP/1.1 " + QByteArray::number(reply.status) + " Practice\r\n";
    head += "Content-Type: " + reply.type + "\r\n";
    head += "Content-Length: " + QByteArray::number(reply.body.size()) + "\r\n";
    if (!reply.location.isEmpty())
        head += "Location: " + reply.location.toUtf8() + "\r\n";
    waiting.socket->write(head + "Connection: close\r\n\r\n" + reply.body);
    waiting.socket->disconnectFromHost();
}

} // namespace palvant::room
