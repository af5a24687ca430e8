#pragma once

#include <QHash>
#include <QVariant>

#include <functional>

namespace palvant {

// One end of a channel between two parts of this program that know only each other's names. A message runs
// the function of its name at the other end, in a later turn of the event loop. Whatever isn't there, the
// other end or a function of that name, is left out.
class LocalConnectionConnector final {
public:
    // They get what is sent along; nothing more can be called.
    using Receiver = QHash<QString, std::function<void(const QVariantList &arguments)>>;

    // One end listens under a name: a second one there only sends.
    LocalConnectionConnector(const QString &senderName, const QString &receiverName, Receiver receiver);
    ~LocalConnectionConnector() { close(); }
    Q_DISABLE_COPY_MOVE(LocalConnectionConnector)

    void send(const QString &method, const QVariantList &arguments = {});
    void close(); // it goes on sending

    bool isHeard() const; // somebody listens at the other end

private:
    static void deliver(const QString &name, const QString &method, const QVariantList &arguments);

    const QString m_senderName;
    const QString m_receiverName;
    const Receiver m_receiver;
};

} // namespace palvant
