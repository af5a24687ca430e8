#pragma once

#include "core/connection/NetConnectionManager.h"

namespace palvant {

// A recorded answer to a request for a module's first data.
struct ScopeInitialMethod {
    QString method; // the command, which says nothing of the module
    QVariantList result;

    QVariant rawParams() const {
        return result.value(0).typeId() == QMetaType::QVariantList ? result.first() : QVariant();
    }
};

// The call channel of a recording. There is no server: requests find their recorded answers, all else that
// is sent gets none. The last argument of what "the server" calls is the time in the recording.
class RecordConnectionManager final : public NetConnectionManager {
public:
    RecordConnectionManager();
    ~RecordConnectionManager() override;

    static RecordConnectionManager &getInstance();

    QList<ScopeInitialMethod> modulesData;

    // Without one, the channel's own takes its place. It leads nowhere, but streams need one.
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
