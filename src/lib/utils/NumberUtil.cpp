/*
 * Rounds, limits, compares, draws and formats numbers. Rounding divides by the step, works on
 * whole numbers and multiplies again; random builds on the same floor. addLeadingZero and format
 * take their digits from textOf, which writes no exponent.
 */
#include "lib/utils/NumberUtil.h"

#include "lib/texts/Placeholders.h"

#include <QDateTime>
#include <QRandomGenerator>

#include <cmath>

namespace palvant {

double NumberUtil::round(double value, double step) {
    return std::floor(value / step + 0.5) * step;
}

double NumberUtil::floor(double value, double step) {
    return std::floor(value / step) * step;
}

double NumberUtil::ceil(double value, double step) {
    return std::ceil(value / step) * step;
}

double NumberUtil::roundDecimalToPlace(double number, int places) {
    const double power = std::pow(10, places);
    // With 1.26 and one place: 12.6 becomes 13, and then 1.3.
    return round(number * power) / power;
}

double NumberUtil::random(double min, double max, double step) {
    if (min > max)
        std::swap(min, max);
    // The range is one step longer so that max gets a full share: for 1 to 6, the draw lies from 1
    // to below 7 and is rounded down.
    return floor(randomWithinRange(min, max + step), step);
}

double NumberUtil::randomWithinRange(double low, double high) {
    return low + QRandomGenerator::global()->generateDouble() * (high - low);
}

qint64 NumberUtil::getUnique() {
    static qint64 last = 0;
    // A second call within the same millisecond, or after the clock was set back, gets last + 1.
    return last = std::max(QDateTime::currentMSecsSinceEpoch(), last + 1);
}

bool NumberUtil::isEqual(double a, double b, double precision) {
    return std::abs(a - b) <= std::abs(precision);
}

double NumberUtil::min(double a, double b) {
    // fmin and fmax return the other number if one is NaN, which ArrayUtilities::min and max rely
    // on.
    return std::fmin(a, b);
}

double NumberUtil::max(double a, double b) {
    return std::fmax(a, b);
}

bool NumberUtil::isBetween(double value, double a, double b) {
    // The bounds may come in either order, and both belong to the range.
    return constrain(value, a, b) == value;
}

double NumberUtil::constrain(double value, double a, double b) {
    return std::clamp(value, std::min(a, b), std::max(a, b));
}

double NumberUtil::map(double value, double min1, double max1, double min2, double max2) {
    return min2 + (max2 - min2) * (value - min1) / (max1 - min1);
}

QList<double> NumberUtil::createStepsBetween(double begin, double end, int steps) {
    QList<double> all;
    // Neither end is included: 4 steps between 0 and 10 give 2, 4, 6 and 8.
    for (int i = 1; i <= steps; ++i)
        all += begin + i * (end - begin) / (steps + 1);
    return all;
}

bool NumberUtil::isInteger(double number) {
    return std::fmod(number, 1) == 0;
}

bool NumberUtil::isPrime(int number) {
    if (number < 3)
        return number == 2;
    // Comparing with number / i avoids the overflow that i * i could run into. Only odd divisors
    // are tried; isOdd below rules out the even numbers.
    for (int i = 3; i <= number / i; i += 2) {
        if (number % i == 0)
            return false;
    }
    return isOdd(number);
}

int NumberUtil::loopIndex(int index, int length) {
    // In C++ the remainder of a negative index is negative or 0, hence the added length: for -1
    // and 5, -1 + 5 gives 4.
    return length == 0 ? 0 : (index % length + length) % length;
}

QString NumberUtil::addLeadingZero(double number) {
    return (number < 10 ? "0" : "") + textOf(number);
}

QString NumberUtil::format(double value, int minLength, const QString &delimiter, const QString &fill) {
    QString text = textOf(value);
    // Measured before the delimiters go in, so they don't count: 1234 with length 6 and ","
    // becomes "001,234".
    const qsizetype missing = minLength - text.size();
    for (qsizetype at = text.size() - 3; at > 0; at -= 3)
        text.insert(at, delimiter);
    return fill.repeated(std::max<qsizetype>(missing, 0)) + text;
}

QString NumberUtil::getOrdinalSuffix(int number) {
    if (number % 10 < 0)
        return {};
    // The tens digit comes first, because 11, 12, 13 and also 111 take "th" in spite of their last
    // digit.
    if (number / 10 % 10 == 1)
        return "th";
    switch (number % 10) {
    case 1:
        return "st";
    case 2:
        return "nd";
    case 3:
        return "rd";
    default:
        return "th";
    }
}

} // namespace palvant
