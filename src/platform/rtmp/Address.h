#pragma once

#include <QString>

#include <optional>

namespace palvant::rtmp {

// The parts of a server's url.
struct Address {
    enum class Protocol { Plain, Http, Tls };

    Protocol protocol;
    QString host;
    quint16 port;
    QString application; // the path, without its leading slash

    static std::optional<Address> parse(const QString &url);
};

} // namespace palvant::rtmp
