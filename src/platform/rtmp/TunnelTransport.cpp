#include "platform/rtmp/TunnelTransport.h"

#include "platform/device/AnswerLimit.h"

#include <QNetworkReply>

namespace palvant::rtmp {

// Each answer tells how many units to wait before the next request. The number grows while there is nothing
// to send.
static constexpr std::chrono::milliseconds kPollingUnit{16};
static constexpr std::chrono::milliseconds kLongestPause{500};
static constexpr qint64 kMostAnswer = 64 << 20;
// Pictures wait until there is room in a request, so that sound and calls can go before them.
static constexpr qint64 kMoment = 100;        // a request may take so many milliseconds longer for pictures
static constexpr qsizetype kLeastRoom = 1024; // bytes
static constexpr int kTrial = 8;              // one request in so many has more room, to try the line
static constexpr qint64 kSame = 30;           // requests that differ by less took as long, in milliseconds

TunnelTransport::TunnelTransport(const QString &host, quint16 port) : m_host(host), m_port(port) {
    m_network.setTransferTimeout(int(patience.count()));
    m_next.setSingleShot(true);
    connect(&m_next, &QTimer::timeout, this, &TunnelTransport::exchange);
    open();
}

void TunnelTransport::write(const QByteArray &bytes) {
    m_outgoing += bytes;
    if (!m_waiting && !m_reason)
        m_next.start(0);
}

QByteArray TunnelTransport::read() {
    return std::exchange(m_incoming, {});
}

bool TunnelTransport::hasEnded() const {
    return m_reason && m_incoming.isEmpty();
}

QString TunnelTransport::reason() const {
    return m_reason.value_or(QString());
}

void TunnelTransport::leave() {
    if (m_session.isEmpty() || m_reason) {
        delete this;
        return;
    }
    m_leaving = true;
    linger();
    if (!m_waiting)
        m_next.start(0);
}

void TunnelTransport::open() {
    post("/open/1", {}, [this](const QByteArray &answer) {
        m_session = QString::fromLatin1(answer.trimmed());
        m_next.start(0);
    });
}

void TunnelTransport::exchange() {
    const bool isLast = m_leaving && m_outgoing.isEmpty();
    const char *action = isLast ? "close" : m_outgoing.isEmpty() ? "idle" : "send";
    const QString path = QString("/%1/%2/%3").arg(action, m_session).arg(++m_number);
    const QByteArray body = std::exchange(m_outgoing, {});
    m_sinceRequest.start();
    post(path, body, [=, this](const QByteArray &answer) {
        if (isLast)
            return deleteLater();
        // Only one request is under way. What it takes longer than the quickest one is due to its size. But
        // if a much smaller one before it took as long, the line itself has become slower.
        const qint64 time = m_sinceRequest.elapsed();
        const Request before = std::exchange(m_before, {body.size(), time});
        const bool isDueToSize = body.size() < 2 * before.size || time > before.time + kSame;
        m_quickest = isDueToSize ? std::min(m_quickest, time) : time;
        const qsizetype least = m_number % kTrial ? kLeastRoom : 4 * kLeastRoom;
        if (body.size() >= kLeastRoom) {
            const qsizetype fitting = body.size() * kMoment / std::max<qint64>(time - m_quickest, 1);
            m_room = std::max(least, std::min(fitting, 2 * std::max(m_room, body.size())));
        }
        emit freed();
        m_incoming += answer.mid(1);
        const bool hurries = m_leaving || !m_outgoing.isEmpty();
        m_next.start(hurries ? std::chrono::milliseconds(0)
                             : std::min(kPollingUnit * uchar(answer.front()), kLongestPause));
        emit changed();
    });
}

void TunnelTransport::post(const QString &path, const QByteArray &body,
                           const std::function<void(const QByteArray &)> &take) {
    QUrl url;
    url.setScheme("http");
    url.setHost(m_host);
    url.setPort(m_port);
    url.setPath(path);
    QNetworkRequest request(url);
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-fcs");
    request.setRawHeader("Cache-Control", "no-cache");
    // Some proxies refuse a request without a body. So a single zero is sent if there is nothing to send.
    QNetworkReply *reply = m_network.post(request, body.isEmpty() ? QByteArray(1, 0) : body);
    m_waiting = true;
    limitAnswer(reply, kMostAnswer);
    connect(reply, &QNetworkReply::finished, this, [=, this] {
        reply->deleteLater();
        m_waiting = false;
        const QByteArray answer = reply->isOpen() ? reply->readAll() : QByteArray();
        if (reply->error() == QNetworkReply::NoError && !answer.isEmpty())
            return take(answer);
        m_reason = reply->errorString();
        if (m_leaving)
            deleteLater();
        emit changed();
    });
}

} // namespace palvant::rtmp
