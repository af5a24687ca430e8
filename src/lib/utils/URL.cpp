/*
 * Cuts an address into seven pieces with one expression and keeps each piece with its separator,
 * so joining them is plain concatenation. The getters take the separator off. The setters put it
 * on again, or store an empty piece for an empty value.
 */
#include "lib/utils/URL.h"

#include <QRegularExpression>

namespace palvant {

namespace {

QString withoutEnd(const QString &text, QLatin1StringView end) {
    return text.endsWith(end) ? text.chopped(end.size()) : text;
}

QString withoutBegin(const QString &text, QChar begin) {
    return text.startsWith(begin) ? text.sliced(1) : text;
}

// Adds the separators to the value, unless it has them already.
QString begun(QChar begin, const QString &value) {
    return value.isEmpty() ? QString() : begin + withoutBegin(value, begin);
}

QString ended(const QString &value, QLatin1StringView end) {
    return value.isEmpty() ? QString() : withoutEnd(value, end) + end;
}

// Removes the first colon only, and takes a port with or without it: ":443" and "443" both give
// "443".
QString withoutColon(QString port) {
    const qsizetype colon = port.indexOf(':');
    return colon < 0 ? port : port.remove(colon, 1);
}

} // namespace

URL::URL(const QString &text) {
    // An "@" after the host is no end of the user's name: it belongs to the path or the query.
    static const QRegularExpression pattern(
        "^(.{1,8}://)?((?:(?![/?#])[!-~])+@)?(\\[[^\\]]*\\]|[^/?#:]*)(:[0-9]*)?"
        "(/[^?#]*)?(\\?[^#]*)?(#.*)?");
    const auto parts = pattern.match(text);
    m_protocol = parts.captured(1);
    m_userInfo = parts.captured(2);
    m_host = parts.captured(3);
    m_port = parts.captured(4);
    m_path = parts.captured(5);
    m_query = parts.captured(6);
    m_fragment = parts.captured(7);
}

QUrl URL::toRequest(const QString &address) {
    // "%" isn't in the list of characters to keep, so "a%20b" becomes "a%2520b". An address that
    // is encoded already must not come here.
    return QUrl::fromEncoded(address.toUtf8().toPercentEncoding("!*'();/?:@&=+$,"));
}

QString URL::protocol() const {
    return withoutEnd(m_protocol, QLatin1StringView("://"));
}
QString URL::userInfo() const {
    return withoutEnd(m_userInfo, QLatin1StringView("@"));
}
QString URL::port() const {
    return withoutColon(m_port);
}
QString URL::path() const {
    return withoutBegin(m_path, '/');
}
QString URL::query() const {
    return withoutBegin(m_query, '?');
}
QString URL::fragment() const {
    return withoutBegin(m_fragment, '#');
}

void URL::setProtocol(const QString &value) {
    // Only this setter makes the protocol lower case. The constructor keeps it as it was written.
    m_protocol = ended(value, QLatin1StringView("://")).toLower();
}
void URL::setUserInfo(const QString &value) {
    m_userInfo = ended(value, QLatin1StringView("@"));
}
void URL::setPort(const QString &value) {
    m_port = value.isEmpty() ? QString() : ':' + withoutColon(value);
}
void URL::setPath(const QString &value) {
    m_path = begun('/', value);
}
void URL::setQuery(const QString &value) {
    m_query = begun('?', value);
}
void URL::setFragment(const QString &value) {
    m_fragment = begun('#', value);
}

QString URL::toString() const {
    return m_protocol + m_userInfo + m_host + m_port + m_path + m_query + m_fragment;
}

QString URL::toInfoString() const {
    return "protocol: " + m_protocol + "; userInfo: " + m_userInfo + "; host: " + m_host +
           "; port: " + m_port + "; path: " + m_path + "; query: " + m_query + "; fragment: " + m_fragment;
}

} // namespace palvant
