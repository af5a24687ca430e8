#pragma once

#include <QElapsedTimer>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QTimer>

namespace palvant {

struct PingUtilEvent {
    QString pingURL;
    int pingTime = 0; // in milliseconds; -1: no answer came, and no further request follows
    QString message;
};

// Measures how long a web server takes to answer, again and again.
class PingUtil final : public QObject {
    Q_OBJECT

public:
    static PingUtil &instance();

    // Sends so many requests (limit -1: without end), with a pause between them, and ends earlier ones. With
    // a negative delay there is no pause.
    void ping(const QString &url, int limit = -1, int delay = 1000);
    // After this, pingStatus is not emitted any more.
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
