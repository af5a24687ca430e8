#pragma once

#include <QByteArray>
#include <QString>

namespace palvant {

class Base64 {
public:
    static QString encode(const QByteArray &bytes) { return QString::fromLatin1(bytes.toBase64()); }
    // Never fails. Characters that don't belong to Base64 are skipped, and the text ends at the first "="
    // that completes a group of four.
    static QByteArray decode(const QString &text);
};

} // namespace palvant
