#pragma once

#include <QList>
#include <QString>

namespace palvant {

// Halves are rounded up, negative ones as well: -0.5 becomes 0. NaN stands for a missing number.
class NumberUtil {
public:
    // All three return a multiple of the step.
    static double round(double value, double step = 1);
    static double floor(double value, double step = 1);
    static double ceil(double value, double step = 1);
    static double roundDecimalToPlace(double number, int places);

    // One of the numbers min, min + step and so on up to max, each equally likely. min and max may be
    // swapped.
    static double random(double min, double max = 0, double step = 1);
    static int randomIntegerWithinRange(int low, int high) { return int(random(low, high)); }
    // The result is always less than high.
    static double randomWithinRange(double low, double high);
    // Each call returns another number, as long as the program runs.
    static qint64 getUnique();

    static bool isEqual(double a, double b, double precision = 0);
    static double min(double a, double b);
    static double max(double a, double b);
    static bool isBetween(double value, double a, double b);
    static double constrain(double value, double a, double b);
    static double map(double value, double min1, double max1, double min2, double max2);
    static double getWeightedAverage(double value, double dest, double n) {
        return value + (dest - value) / n;
    }
    static QList<double> createStepsBetween(double begin, double end, int steps);

    static bool isEven(int number) { return number % 2 == 0; }
    static bool isOdd(int number) { return !isEven(number); }
    static bool isInteger(double number);
    static bool isPrime(int number);
    // Makes any index one of 0 to length - 1: -1 is the last one, and length is 0 again.
    static int loopIndex(int index, int length);

    static QString addLeadingZero(double number);
    // The delimiter stands between groups of three digits. A shorter number is filled up on the left.
    static QString format(double value, int minLength, const QString &delimiter = {},
                          const QString &fill = "0");
    static QString getOrdinalSuffix(int number);
};

using NumberUtilities = NumberUtil;

} // namespace palvant
