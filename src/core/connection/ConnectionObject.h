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
    // Emits statusChanged() each time, also if the status is the same.
    void setStatus(Status status);
    // The status for the log. Once the server has answered, this is the last word of the code in its answer.
    const QString &statusName() const { return m_statusName; }

    // Connects to the address with the room appended. The list of arguments is sent as a single argument.
    void open(const QString &room = {}, const QVariantList &arguments = {});
    // Closes the connection. No signal is emitted after this.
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
