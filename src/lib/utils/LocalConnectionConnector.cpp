/*
 * Passes calls between objects of this program through one table of names. Each end listens under
 * its receiver name and sends to its sender name, so a pair takes the same two names crosswise.
 * send only queues the message, and deliver looks up the listener when its turn comes: an end
 * closed in the meantime gets nothing.
 */
#include "lib/utils/LocalConnectionConnector.h"

#include "lib/log/Guard.h"
#include "lib/log/LogUtil.h"

#include <QCoreApplication>

namespace palvant {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.lib.utils.LocalConnectionConnector");

static QHash<QString, LocalConnectionConnector *> &listeners() {
    static QHash<QString, LocalConnectionConnector *> all;
    return all;
}

LocalConnectionConnector::LocalConnectionConnector(const QString &senderName, const QString &receiverName,
                                                   Receiver receiver)
    : m_senderName(senderName), m_receiverName(receiverName), m_receiver(std::move(receiver)) {
    if (listeners().contains(receiverName))
        log.debug("The connection name {0} is in use", receiverName);
    else
        listeners()[receiverName] = this;
}

void LocalConnectionConnector::close() {
    // An end that found its name in use isn't in the table, and must not remove the one that is.
    if (listeners().value(m_receiverName) == this)
        listeners().remove(m_receiverName);
}

bool LocalConnectionConnector::isHeard() const {
    return listeners().contains(m_senderName);
}

void LocalConnectionConnector::send(const QString &method, const QVariantList &arguments) {
    // The context is qApp and the name is copied, so the message arrives even if the sender is
    // gone by then.
    QMetaObject::invokeMethod(
        qApp, [name = m_senderName, method, arguments] { deliver(name, method, arguments); },
        Qt::QueuedConnection);
}

void LocalConnectionConnector::deliver(const QString &name, const QString &method,
                                       const QVariantList &arguments) {
    const LocalConnectionConnector *listener = listeners().value(name);
    // A copy, which stays valid if the function deletes its own listener.
    const auto function = listener ? listener->m_receiver.value(method) : nullptr;
    log.debug(function ? "{0}: {1} delivered" : "{0}: {1} not delivered", name, method);
    if (function)
        guarded(method, [&] { function(arguments); });
}

} // namespace palvant
