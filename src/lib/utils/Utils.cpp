/*
 * Small helpers without state for variants, texts, dates and random values. objectProperties walks
 * through nested variants by calling itself on what propertiesOf lists.
 */
#include "lib/utils/Utils.h"

#include "lib/log/Errors.h"
#include "lib/texts/Placeholders.h"

#include <QRegularExpression>

namespace palvant {

// A map fills the first loop and a list the second. A plain value converts to neither and gives an
// empty result.
QList<std::pair<QString, QVariant>> Utils::propertiesOf(const QVariant &object) {
    QList<std::pair<QString, QVariant>> all;
    const QVariantMap map = object.toMap();
    for (const auto &[key, value] : map.asKeyValueRange())
        all.emplaceBack(key, value);
    const QVariantList list = object.toList();
    for (qsizetype i = 0; i < list.size(); ++i)
        all.emplaceBack(QString::number(i), list.at(i));
    return all;
}

bool Utils::isNested(const QVariant &value) {
    return value.typeId() == QMetaType::QVariantMap || value.typeId() == QMetaType::QVariantList;
}

QString Utils::objectProperties(const QVariant &object, bool withLineBreaks) {
    QString text;
    for (const auto &[key, value] : propertiesOf(object)) {
        if (isNested(value) || !value.isValid()) {
            // An invalid value has no properties, so the call returns a null text, as it does for
            // an empty map or list. "null" is written for all of these.
            const QString nested = objectProperties(value);
            text += nested.isNull() ? "null" : nested;
        } else {
            text += key + ": " + textOf(value) + ';' + (withLineBreaks ? '\n' : ' ');
        }
    }
    return text;
}

QString Utils::trim(const QString &text) {
    // A text of one line has just two ends, so the expression isn't needed.
    if (!text.contains('\n') && !text.contains('\r'))
        return text.trimmed();
    static const QRegularExpression ends("^\\s+|\\s+$", QRegularExpression::MultilineOption |
                                                            QRegularExpression::UseUnicodePropertiesOption);
    return QString(text).remove(ends);
}

QString Utils::addLeadingZeroWithMask(int number, const QString &mask) {
    // The result is as long as the mask: with "00", 7 becomes "007" and then "07".
    return (mask + QString::number(number)).right(mask.size());
}

QString Utils::timeToHMS(const QDateTime &date) {
    return date.toUTC().toString("H:mm:ss");
}

QString Utils::dateToString(const QDateTime &date, bool withTime, bool withSeconds, bool withMilliseconds) {
    QString format = "yyyy.MM.dd";
    if (withTime)
        format += withSeconds ? " HH:mm:ss" : " HH:mm";
    // Milliseconds are left out without seconds, and seconds without the time.
    if (withTime && withSeconds && withMilliseconds)
        format += ".zzz";
    return date.toLocalTime().toString(format);
}

QString Utils::generateRandomString(int length, const QString &alphabet) {
    QString text;
    // The alphabet must not be empty. The upper bound is exclusive, so the index stays inside it.
    while (text.size() < length)
        text += alphabet.at(QRandomGenerator::global()->bounded(alphabet.size()));
    return text;
}

QDateTime Utils::generateRandomDate(const QDateTime &from, const QDateTime &to) {
    const qint64 first = from.isValid() ? from.toMSecsSinceEpoch() : 0;
    const qint64 last = (to.isValid() ? to : QDateTime::currentDateTime()).toMSecsSinceEpoch();
    if (first > last)
        throw Error("From date is over to date");
    // Present-day milliseconds since 1970 are far below 2^53, so a double holds them exactly.
    return QDateTime::fromMSecsSinceEpoch(qint64(NumberUtil::random(double(first), double(last))));
}

} // namespace palvant
