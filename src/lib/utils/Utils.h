#pragma once

#include "lib/utils/NumberUtil.h"

#include <QDateTime>
#include <QRandomGenerator>
#include <QUuid>
#include <QVariant>

#include <algorithm>

namespace palvant {

class Utils {
public:
    // All values in an object or a list, each with its name or index.
    static QList<std::pair<QString, QVariant>> propertiesOf(const QVariant &object);
    // Whether the value is an object or a list.
    static bool isNested(const QVariant &value);

    // "key: value; " for each value in an object or a list, also for nested ones. A null text if there are no
    // values.
    static QString objectProperties(const QVariant &object, bool withLineBreaks = false);

    // Removes the white space at both ends of each line, and the empty lines.
    static QString trim(const QString &text);

    static QString zeroPad(int number, int width) { return NumberUtil::format(number, width); }
    static QString addLeadingZeroWithMask(int number, const QString &mask = "00");

    // The time of day in UTC, as in "1:02:05".
    static QString timeToHMS(const QDateTime &date);
    // In local time, as in "2024.07.09 14:05:03.007".
    static QString dateToString(const QDateTime &date, bool withTime = true, bool withSeconds = true,
                                bool withMilliseconds = false);

    // A new id that nothing else in the world has.
    static QString newId() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper(); }
    static QString generateRandomString(int length = 1, const QString &alphabet = ALPHABET);
    // Without dates: between 1970 and now.
    static QDateTime generateRandomDate(const QDateTime &from = {}, const QDateTime &to = {});

    template<class List>
    static List &shuffleArray(List &list) {
        std::shuffle(list.begin(), list.end(), *QRandomGenerator::global());
        return list;
    }

private:
    static inline const QString ALPHABET = " abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
};

} // namespace palvant
