#pragma once

#include <QUrl>

namespace palvant {

// Takes an address apart and puts it together again. Nothing is tested or decoded, and every text can be
// split: an address without "://" begins with its host.
class URL {
public:
    URL() = default;
    explicit URL(const QString &text);

    bool valid() const { return true; }

    // What to ask the network for. The address is in plain text: a percent sign or a hash is part of a name.
    static QUrl toRequest(const QString &address);

    // The parts without their separators; an empty one removes the part.
    QString protocol() const;
    QString userInfo() const;
    const QString &host() const { return m_host; }
    QString port() const;
    QString path() const;
    QString query() const;
    QString fragment() const;

    void setProtocol(const QString &value);
    void setUserInfo(const QString &value);
    void setHost(const QString &value) { m_host = value; }
    void setPort(const QString &value);
    void setPath(const QString &value);
    void setQuery(const QString &value);
    void setFragment(const QString &value);

    QString toString() const;
    // The parts with their names and separators.
    QString toInfoString() const;

private:
    // Each as it stands in the address: "rtmp://", "user@", "host", ":443", "/path", "?query", "#fragment".
    QString m_protocol, m_userInfo, m_host, m_port, m_path, m_query, m_fragment;
};

} // namespace palvant
