/*
 * Times HTTP requests one after another, with at most one in flight. sendRequest starts the clock,
 * and either answered or failed takes the reply. answered plans the next request, by the timer or
 * at once, while failed ends the series. Both let go of the reply first, so no late signal of it
 * comes through.
 */
#include "lib/utils/PingUtil.h"

#include <QDateTime>

namespace palvant {

static constexpr int patience = 5000;

PingUtil &PingUtil::instance() {
    static QPointer<PingUtil> one;
    // The object is a child of the application and dies with it. The QPointer is null then, so a
    // later call makes a new one.
    if (!one)
        one = new PingUtil;
    return *one;
}

PingUtil::PingUtil() : QObject(QCoreApplication::instance()) {
    m_next.setSingleShot(true);
    connect(&m_next, &QTimer::timeout, this, &PingUtil::sendRequest);
}

void PingUtil::ping(const QString &url, int limit, int delay) {
    stopPing();
    m_url = url;
    m_limit = limit;
    m_delay = delay;
    m_count = 0;
    sendRequest();
}

void PingUtil::stopPing() {
    m_next.stop();
    forgetReply();
}

void PingUtil::forgetReply() {
    if (!m_reply)
        return;
    // This can run inside a signal of the reply, so the reply is only deleted later.
    m_reply->disconnect(this);
    m_reply->deleteLater();
    m_reply = nullptr;
}

void PingUtil::sendRequest() {
    m_sent.start();
    QNetworkRequest request(QUrl(m_url + "?rnd=" + QString::number(QDateTime::currentMSecsSinceEpoch())));
    request.setTransferTimeout(patience);
    m_reply = m_network.get(request);
    connect(m_reply, &QNetworkReply::metaDataChanged, this, &PingUtil::answered);
    connect(m_reply, &QNetworkReply::errorOccurred, this, &PingUtil::failed);
}

// Called as soon as the head of the answer is here. Its body doesn't matter.
void PingUtil::answered() {
    const int time = int(m_sent.elapsed());
    const int status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (m_reply->attribute(QNetworkRequest::RedirectionTargetAttribute).isValid())
        return;
    forgetReply();
    ++m_count;
    // The next request is set up before pingStatus is emitted, so a slot that calls stopPing ends
    // that one too.
    if (m_limit == -1 || m_count < m_limit) {
        if (m_delay < 0)
            sendRequest();
        else
            m_next.start(m_delay);
    }
    if (status != 200)
        return;
    m_pingTime = time;
    emit pingStatus({m_url, time, QString("got response in %1 ms").arg(time)});
}

void PingUtil::failed() {
    const QString reason = m_reply->errorString();
    stopPing();
    emit pingStatus({m_url, -1, reason});
}

} // namespace palvant
