/*
 * Drops the characters that aren't Base64 before Qt decodes the rest.
 */
#include "lib/utils/Base64.h"

namespace palvant {

QByteArray Base64::decode(const QString &text) {
    QByteArray signs;
    for (const QChar one : text) {
        const char sign = char(one.unicode() & 0xFF);
        // An "=" ends the text only after two or three signs of a group; elsewhere it is skipped.
        if (sign == '=' && signs.size() % 4 >= 2)
            break;
        if ((sign >= 'A' && sign <= 'Z') || (sign >= 'a' && sign <= 'z') || (sign >= '0' && sign <= '9') ||
            sign == '+' || sign == '/')
            signs += sign;
    }
    return QByteArray::fromBase64(signs);
}

} // namespace palvant
