#include "platform/rtmp/Address.h"

#include <QRegularExpression>
#include <QUrl>

namespace palvant::rtmp {

std::optional<Address> Address::parse(const QString &url) {
    static const QHash<QString, std::pair<Protocol, int>> protocols{
        {"rtmp", {Protocol::Plain, 1935}}, {"rtmpt", {Protocol::Http, 80}}, {"rtmps", {Protocol::Tls, 443}}};
    static const QRegularExpression pattern("^([a-z]+)://([^/?#]*)/?([^?]*)",
                                            QRegularExpression::CaseInsensitiveOption);

    const auto parts = pattern.match(url);
    const auto protocol = protocols.constFind(parts.captured(1).toLower());
    if (protocol == protocols.cend())
        return {};
    QUrl server;
    server.setAuthority(parts.captured(2));
    const int port = server.port(protocol->second);
    if (server.host().isEmpty() || port < 1 || port > 65535)
        return {};
    return Address{protocol->first, server.host(), quint16(port), parts.captured(3)};
}

} // namespace palvant::rtmp
