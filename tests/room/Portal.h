#pragma once

#include <QHash>
#include <QMap>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>

#include <deque>
#include <vector>

namespace palvant::room {

// The portal, on this computer. It gives out files, and the start parameters for the code of a room.
class Portal : public QObject {
    Q_OBJECT
public:
    struct Request {
        QString method;
        QString path;                   // with its query
        QMap<QString, QString> headers; // names in lower case
        QByteArray body;
        QMap<QString, QString> form; // decoded
        QByteArray file;             // the content of an uploaded file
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

    // The code of the room, and the start parameters that a client gets for it. If the code is empty, every
    // code is right.
    QString code = "practice";
    QMap<QString, QString> parameters;
    QHash<QString, Reply> files; // answers to GET requests, by path
    // Answers to POST requests, by the value of "doaction".
    QHash<QString, std::function<Reply(const Request &)>> actions;

    // Answers the next POST request with this reply. After several calls, the replies are used in the same
    // order.
    void next(const Reply &reply);
    // From now on, POST requests aren't answered. release() answers all that have come since then, and those
    // that follow.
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
