#include "platform/rtmp/TunnelTransport.h"

#include <QNetworkReply>

namespace palvant::rtmp {

static constexpr std::chrono::milliseconds kPollingUnit{
    16}; // the server asks for 1 at first, for more in silence
static constexpr std::chrono::milliseconds kLongestPause{500};
static constexpr std::chrono::seconds kPatience{30}; // for one answer

TunnelTransport::TunnelTransport(const QString &host, quint16 port) : m_host(host), m_port(port) {
    m_network.setTransferTimeout(std::chrono::milliseconds(kPatience).count());
    m_next.setSingleShot(true);
    connect(&m_next, &QTimer::timeout, this, &TunnelTransport::request);
    request();
}

void TunnelTransport::write(const QByteArray &bytes) {
    m_outgoing += bytes;
    if (!m_waiting && m_reason.isEmpty())
        m_next.start(0);
}

QByteArray TunnelTransport::read() {
    return std::exchange(m_incoming, {});
}

bool TunnelTransport::hasEnded() const {
    return !m_reason.isEmpty() && m_incoming.isEmpty();
}

QString TunnelTransport::reason() const {
    return m_reason;
}

void TunnelTransport::leave() {
    if (m_session.isEmpty() || !m_reason.isEmpty()) {
        delete this;
        return;
    }
    m_leaving = true;
    linger();
    if (!m_waiting)
        request();
}

void TunnelTransport::request() {
    QString path = "/open/1";
    QByteArray body(1, 0); // stands for nothing: some proxies refuse a request without a body
    if (!m_session.isEmpty()) {
        const char *action = !m_outgoing.isEmpty() ? "send" : m_leaving ? "close" : "idle";
        path = QString("/%1/%2/%3").arg(action, m_session).arg(++m_number);
        if (!m_outgoing.isEmpty())
            body = std::exchange(m_outgoing, {});
    }
    QUrl url;
    url.setScheme("http");
    url.setHost(m_host);
    url.setPort(m_port);
    url.setPath(path);
    QNetworkRequest request(url);
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-fcs");
    request.setRawHeader("Cache-Control", "no-cache");
    QNetworkReply *reply = m_network.post(request, body);
    connect(reply, &QNetworkReply::finished, this, [this, reply] { receive(reply); });
    m_waiting = true;
}

void TunnelTransport::receive(QNetworkReply *reply) {
    reply->deleteLater();
    m_waiting = false;
    const bool closed = m_leaving && reply->url().path().startsWith("/close/");
    const QByteArray answer = reply->readAll();
    if (reply->error() != QNetworkReply::NoError || answer.isEmpty())
        m_reason = reply->error() != QNetworkReply::NoError ? reply->errorString() : "an empty answer";
    if (closed || (m_leaving && !m_reason.isEmpty())) {
        deleteLater();
        return;
    }
    if (m_reason.isEmpty()) {
        std::chrono::milliseconds pause{0};
        if (m_session.isEmpty()) {
            m_session = QString::fromLatin1(answer.trimmed());
        } else {
            pause = std::min(kPollingUnit * uchar(answer.front()), kLongestPause);
            m_incoming += answer.mid(1);
        }
        m_next.start(m_outgoing.isEmpty() && !m_leaving ? pause : std::chrono::milliseconds(0));
    }
    emit changed();
}

} // namespace palvant::rtmp
