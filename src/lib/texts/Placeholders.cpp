/*
 * Turns values into readable text and puts such texts into patterns. textOf and textsOf call each
 * other, so lists and maps inside one another are written out as well. filled copies the pattern
 * piece by piece into a new string, and filledMarkup escapes the values first and then leaves the
 * rest to filled, so that markup in the pattern itself survives.
 */
#include "lib/texts/Placeholders.h"

namespace palvant {

QString textOf(const QVariant &value) {
    if (!value.isValid())
        return "null";
    if (value.typeId() == QMetaType::QVariantList)
        return textsOf(value.toList()).join(',');
    if (value.typeId() == QMetaType::QVariantMap) {
        QStringList texts;
        const QVariantMap map = value.toMap();
        for (auto one = map.begin(); one != map.end(); ++one)
            texts += one.key() + ": " + textOf(one.value());
        return '{' + texts.join(", ") + '}';
    }
    // Without an exponent: 1000000 and not 1e+06.
    if (value.typeId() == QMetaType::Double)
        return QString::number(value.toDouble(), 'f', QLocale::FloatingPointShortest);
    if (value.typeId() == QMetaType::QByteArray)
        return QString("%1 bytes").arg(value.toByteArray().size());
    return value.toString();
}

QStringList textsOf(const QVariantList &values) {
    QStringList texts;
    for (const QVariant &one : values)
        texts += textOf(one);
    return texts;
}

QString filled(const QString &pattern, const QStringList &values) {
    QString result;
    result.reserve(pattern.size());
    qsizetype from = 0;
    // Searches the pattern and not the result, so a "{1}" that came in with a value is never
    // looked at. A brace that opens no placeholder is passed by one character: in "{{0}", the
    // second brace still counts.
    for (qsizetype open = pattern.indexOf('{'); open >= 0; open = pattern.indexOf('{', open + 1)) {
        qsizetype close = open + 1;
        while (close < pattern.size() && pattern.at(close) >= '0' && pattern.at(close) <= '9')
            ++close;
        if (close >= pattern.size() || pattern.at(close) != '}')
            continue;
        const QStringView digits = QStringView(pattern).sliced(open + 1, close - open - 1);
        bool isNumber = true;
        // Empty braces mean 0. Digits too large for an int clear isNumber, and the placeholder
        // stays.
        const qsizetype number = digits.isEmpty() ? 0 : digits.toInt(&isNumber);
        if (!isNumber || number >= values.size())
            continue;
        result += QStringView(pattern).sliced(from, open - from);
        result += values.at(number);
        from = close + 1;
    }
    return result += QStringView(pattern).sliced(from);
}

QString filledMarkup(const QString &pattern, const QStringList &values) {
    QStringList escaped;
    for (const QString &value : values)
        escaped += value.toHtmlEscaped();
    return filled(pattern, escaped);
}

} // namespace palvant
