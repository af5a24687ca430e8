#pragma once

#include <QByteArray>
#include <QString>

namespace palvant {

class Base64 {
public:
    static QString encode(const QByteArray &bytes) { return QString::fromLatin1(bytes.toBase64()); }
    // Never fails: what is outside the alphabet is passed over, and the first "=" that ends a group ends all.
    static QByteArray decode(const QString &text);
};

} // namespace palvant
