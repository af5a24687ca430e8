#include "core/connection/RecordConnectionManager.h"

#include "lib/log/Guard.h"
#include "platform/rtmp/Connection.h"

namespace palvant {

static RecordConnectionManager *theOne = nullptr;

RecordConnectionManager::RecordConnectionManager() : m_own(std::make_unique<rtmp::Connection>()) {
    Q_ASSERT(!theOne);
    theOne = this;
    setConnection(nullptr);
    setInstance(this);
}

RecordConnectionManager::~RecordConnectionManager() {
    setInstance(nullptr);
    theOne = nullptr;
}

RecordConnectionManager &RecordConnectionManager::getInstance() {
    Q_ASSERT(theOne);
    return *theOne;
}

void RecordConnectionManager::setConnection(rtmp::Connection *connection) {
    NetConnectionManager::setConnection(connection ? connection : m_own.get());
}

void RecordConnectionManager::send(const QString &, const ExtendedResponder &responder,
                                   const QVariantList &arguments) {
    const QString name = arguments.value(0).toString();
    const QString command = name.section('.', 1, 1);
    // A copy of the list, since an answer can open another recording.
    for (const ScopeInitialMethod &one : QList(modulesData)) {
        if (one.method == command && responder.result)
            guarded(name, [&] { responder.result(one.rawParams()); });
    }
}

QVariant RecordConnectionManager::run(const CallbackTable &receiver, const QString &command,
                                      const QVariantList &arguments) const {
    receiver.replay(command, arguments, command == "authError");
    return {};
}

void RecordConnectionManager::reportFailure(const QString &module, const QString &command,
                                            const QVariantList &, const Error &error) const {
    logFailure(module, command, error);
}

} // namespace palvant
