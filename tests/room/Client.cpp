#include "room/Client.h"

namespace palvant::room {

Client::Client(rtmp::Peer *peer, const QVariantList &signIn, QObject *parent)
    : QObject(parent), userId(signIn.value(0).toString()), locale(signIn.value(7).toString()), m_peer(peer),
      m_signIn(signIn) {}

void Client::call(const QString &module, const QString &command, const QVariantList &arguments,
                  Answer answer) {
    if (m_peer)
        m_peer->call("clientCall", QVariantList{module, command} + arguments, std::move(answer));
}

QString Client::text(const char *english, const char *russian) const {
    return QString::fromUtf8(locale == "ru" ? russian : english);
}

} // namespace palvant::room
