#pragma once

#include <QHash>
#include <QMap>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>

#include <deque>
#include <vector>

namespace palvant::room {

// The portal on loopback: hands out the start parameters for a room code, and files.
class Portal : public QObject {
    Q_OBJECT
public:
    struct Request {
        QString method;
        QString path;                   // with its query
        QMap<QString, QString> headers; // names in lower case
        QByteArray body;
        QMap<QString, QString> form; // decoded
        QByteArray file;             // that is uploaded
    };
    struct Reply {
        int status = 200;
        QByteArray body{};
        QByteArray type = "text/xml; charset=utf-8";
        QString location{};

        static Reply error(const QString &code); // an error code in place of the start parameters
        static Reply redirect(const QString &to, int status = 302);
        static Reply hangUp() { return {.status = 0}; }
    };

    explicit Portal(QObject *parent = nullptr);

    QString address() const; // ends with "/"

    // What the right code gets; an empty code stands for any.
    QString code = "practice";
    QMap<QString, QString> parameters;
    QHash<QString, Reply> files; // by path, for GET
    // By "doaction", for POST.
    QHash<QString, std::function<Reply(const Request &)>> actions;

    // Replies of a test to the next requests, each once and in this order.
    void next(const Reply &reply);
    // Leaves requests waiting, also for good.
    void hold();
    void release();

    const std::vector<Request> &requests() const { return m_requests; }

signals:
    void requested(const palvant::room::Portal::Request &request);

private:
    struct Waiting {
        QPointer<QTcpSocket> socket;
        Request request;
    };

    void read(QTcpSocket *socket, QByteArray &bytes);
    Reply replyTo(const Request &request) const;
    void answer(const Waiting &waiting);

    QTcpServer m_server;
    std::vector<Request> m_requests;
    std::deque<Reply> m_next;
    bool m_holds = false;
    std::vector<Waiting> m_waiting;
};

} // namespace palvant::room
