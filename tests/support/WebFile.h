#pragma once

#include <QTcpServer>
#include <QTcpSocket>

namespace palvant::test {

// A web server on this computer that sends one file, or any part of it.
class WebFile {
public:
    explicit WebFile(QByteArray content) : m_content(std::move(content)) {
        m_server.listen(QHostAddress::LocalHost);
        QObject::connect(&m_server, &QTcpServer::newConnection, &m_server, [this] {
            QTcpSocket *socket = m_server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, socket, [this, socket] {
                m_requests[socket] += socket->readAll();
                answer();
            });
            QObject::connect(socket, &QTcpSocket::disconnected, &m_server, [this, socket] {
                m_requests.remove(socket);
                socket->deleteLater();
            });
        });
    }

    QString address(const QString &name = "film.mp4") const {
        return QString("http://127.0.0.1:%1/%2").arg(m_server.serverPort()).arg(name);
    }

    bool knowsParts = true;
    qint64 sent = 0;

    // As long as it holds, nobody gets an answer.
    void hold(bool holds) {
        m_holds = holds;
        answer();
    }

private:
    void answer() {
        for (auto [socket, request] : m_requests.asKeyValueRange()) {
            if (m_holds || !request.contains("\r\n\r\n"))
                continue;
            static const QRegularExpression range("range: bytes=(\\d+)-(\\d+)",
                                                  QRegularExpression::CaseInsensitiveOption);
            const QRegularExpressionMatch asked = range.match(QString::fromLatin1(request));
            request.clear();
            const bool isPart = knowsParts && asked.hasMatch();
            const qint64 first = isPart ? asked.captured(1).toLongLong() : 0;
            const qint64 last = isPart ? std::min(asked.captured(2).toLongLong(), m_content.size() - 1ll)
                                       : m_content.size() - 1;
            const QByteArray body = m_content.mid(first, last - first + 1);
            socket->write((isPart ? "HTTP/1.1 206 Partial Content\r\nContent-Range: bytes " +
                                        QByteArray::number(first) + '-' + QByteArray::number(last) + '/' +
                                        QByteArray::number(m_content.size()) + "\r\n"
                                  : QByteArray("HTTP/1.1 200 OK\r\n")) +
                          "Content-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body);
            sent += body.size();
        }
    }

    QByteArray m_content;
    QTcpServer m_server;
    QMap<QTcpSocket *, QByteArray> m_requests;
    bool m_holds = false;
};

} // namespace palvant::test
