#pragma once

#include <QHash>
#include <QVariant>

#include <functional>

namespace palvant {

// One end of a channel between two parts of this program that know only each other's names. A message calls
// the function of the same name at the other end, in a later turn of the event loop. If there is no other
// end, or no such function, nothing happens.
class LocalConnectionConnector final {
public:
    // The functions that the other end can call, by name. They get the arguments of the message.
    using Receiver = QHash<QString, std::function<void(const QVariantList &arguments)>>;

    // Only one end can listen under a name. A second one of the same name can only send.
    LocalConnectionConnector(const QString &senderName, const QString &receiverName, Receiver receiver);
    ~LocalConnectionConnector() { close(); }
    Q_DISABLE_COPY_MOVE(LocalConnectionConnector)

    void send(const QString &method, const QVariantList &arguments = {});
    void close(); // stops listening; it can still send

    bool isHeard() const; // whether somebody listens at the other end

private:
    static void deliver(const QString &name, const QString &method, const QVariantList &arguments);

    const QString m_senderName;
    const QString m_receiverName;
    const Receiver m_receiver;
};

} // namespace palvant
