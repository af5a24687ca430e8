#pragma once

#include <QUrl>

namespace palvant {

// Splits an address into its parts and joins them again. It checks and decodes nothing, so it takes any text.
// An address without "://" begins with the host.
class URL {
public:
    URL() = default;
    explicit URL(const QString &text);

    bool valid() const { return true; }

    // The address in the form that a network request takes. The given address isn't encoded: "%" and "#" in
    // it belong to a file's name.
    static QUrl toRequest(const QString &address);

    // The parts without their separators. Setting an empty text removes the part.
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
    // For the log: each part with its name and its separators.
    QString toInfoString() const;

private:
    // Each part as it stands in the address: "rtmp://", "user@", "host", ":443", "/path", "?query",
    // "#fragment".
    QString m_protocol, m_userInfo, m_host, m_port, m_path, m_query, m_fragment;
};

} // namespace palvant
