#pragma once

#include <QElapsedTimer>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QTimer>

namespace palvant {

struct PingUtilEvent {
    QString pingURL;
    int pingTime = 0; // milliseconds; -1: no answer, and no further request
    QString message;
};

// Measures how long a web server takes to answer, again and again.
class PingUtil final : public QObject {
    Q_OBJECT

public:
    static PingUtil &instance();

    // Ends what is under way. -1: without end; a negative delay: at once.
    void ping(const QString &url, int limit = -1, int delay = 1000);
    // Nothing is told from now on.
    void stopPing();

    int pingTime() const { return m_pingTime; }

signals:
    void pingStatus(const palvant::PingUtilEvent &event);

private:
    PingUtil();
    void sendRequest();
    void answered();
    void failed();
    void forgetReply();

    QNetworkAccessManager m_network;
    QPointer<QNetworkReply> m_reply;
    QString m_url;
    int m_limit = 0;
    int m_delay = 0;
    int m_count = 0;
    int m_pingTime = 0;
    QElapsedTimer m_sent;
    QTimer m_next;
};

} // namespace palvant
