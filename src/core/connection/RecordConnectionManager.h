#pragma once

#include "core/connection/NetConnectionManager.h"

namespace palvant {

// A recorded answer to a request for a module's first data.
struct ScopeInitialMethod {
    QString method; // the command without the module's name
    QVariantList result;

    QVariant rawParams() const {
        return result.value(0).typeId() == QMetaType::QVariantList ? result.first() : QVariant();
    }
};

// The call channel for the recording in a file. There is no server. Requests for a module's first data get
// their recorded answers, and other commands get none. Each recorded call of the server has the time in the
// recording as its last argument.
class RecordConnectionManager final : public NetConnectionManager {
public:
    RecordConnectionManager();
    ~RecordConnectionManager() override;

    static RecordConnectionManager &getInstance();

    QList<ScopeInitialMethod> modulesData;

    // With nullptr the channel uses a connection of its own. It leads nowhere, but streams can't do without
    // one.
    void setConnection(rtmp::Connection *connection) override;

private:
    void send(const QString &command, const ExtendedResponder &responder,
              const QVariantList &arguments) override;
    QVariant run(const CallbackTable &receiver, const QString &command,
                 const QVariantList &arguments) const override;
    void reportFailure(const QString &module, const QString &command, const QVariantList &arguments,
                       const Error &error) const override;

    const std::unique_ptr<rtmp::Connection> m_own;
};

} // namespace palvant
