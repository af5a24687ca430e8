#pragma once

#include "platform/rtmp/Peer.h"

#include <QPointer>

namespace palvant::room {

// One client that has signed in, until its connection ends.
class Client : public QObject {
    Q_OBJECT
public:
    using Answer = rtmp::Peer::Answer;

    Client(rtmp::Peer *peer, const QVariantList &signIn, QObject *parent);

    // What it signed in with: user id, session id, login, password, whether it is anonymous, event password,
    // client information, locale, platform and version.
    const QVariantList &signIn() const { return m_signIn; }
    rtmp::Peer *peer() const { return m_peer; }

    // Calls a command of one of the client's modules. `answer` gets the result.
    void call(const QString &module, const QString &command, const QVariantList &arguments = {},
              Answer answer = {});

    QString userId;
    QString locale;
    QString text(const char *english, const char *russian) const;

private:
    QPointer<rtmp::Peer> m_peer;
    QVariantList m_signIn;
};

} // namespace palvant::room
