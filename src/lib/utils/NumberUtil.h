#pragma once

#include <QList>
#include <QString>

namespace palvant {

// Halves are rounded upwards, also below zero. Where a number may be missing, NaN stands for it.
class NumberUtil {
public:
    // To multiples of the step.
    static double round(double value, double step = 1);
    static double floor(double value, double step = 1);
    static double ceil(double value, double step = 1);
    static double roundDecimalToPlace(double number, int places);

    // From the smaller to the larger one in whole steps, both included, each equally likely.
    static double random(double min, double max = 0, double step = 1);
    static int randomIntegerWithinRange(int low, int high) { return int(random(low, high)); }
    // The upper end is excluded.
    static double randomWithinRange(double low, double high);
    // A number that was not handed out before in this run.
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
    // The index in a ring of that length.
    static int loopIndex(int index, int length);

    static QString addLeadingZero(double number);
    // The delimiter goes before every third character from the end; the fill makes up the least length.
    static QString format(double value, int minLength, const QString &delimiter = {},
                          const QString &fill = "0");
    static QString getOrdinalSuffix(int number);
};

using NumberUtilities = NumberUtil;

} // namespace palvant
