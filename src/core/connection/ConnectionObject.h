#pragma once

#include "platform/rtmp/Connection.h"

namespace palvant {

// One connection to a server's address, with a numbered status.
class ConnectionObject final : public QObject {
    Q_OBJECT

public:
    enum Status { Ready, Connecting, Connected, Failed, Rejected, Closed };

    explicit ConnectionObject(QString address, QObject *parent = nullptr);

    rtmp::Connection *netConnection() { return &m_netConnection; }
    const QString &address() const { return m_address; }

    Status status() const { return m_status; }
    // Announced each time, also with the same value.
    void setStatus(Status status);
    // For log lines: from the server's answer on the last word of the transport's report.
    const QString &statusName() const { return m_statusName; }

    // To the address followed by the room; the list of arguments travels as one argument.
    void connect(const QString &room = {}, const QVariantList &arguments = {});
    // Nothing is reported from now on.
    void close();

signals:
    void statusChanged();

private:
    void report(const rtmp::Status &status);

    QString m_address;
    Status m_status = Ready;
    QString m_statusName = "Ready";
    rtmp::Connection m_netConnection;
};

} // namespace palvant
