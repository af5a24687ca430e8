/*
 * Compares, searches, adds up and prints lists of QVariant values. Plain values are compared with
 * QVariant's own ==; for a deep comparison, equals and areRecordsEqual call each other down
 * through the nested lists and objects. Partial searches compare the texts from textOf instead,
 * except in nested lists. sum skips texts, whereas max and min read numbers from them through
 * toNumber.
 */
#include "lib/utils/ArrayUtilities.h"

#include "lib/texts/Placeholders.h"
#include "lib/utils/NumberUtil.h"
#include "lib/utils/Utils.h"

#include <limits>

namespace palvant {

namespace {

constexpr double NONE = std::numeric_limits<double>::quiet_NaN();

bool isNumber(const QVariant &value) {
    return value.typeId() == QMetaType::Int || value.typeId() == QMetaType::Double;
}

double toNumber(const QVariant &value) {
    bool isNumber = false;
    const double number = value.toDouble(&isNumber);
    return isNumber ? number : NONE;
}

bool isList(const QVariant &value) {
    return value.typeId() == QMetaType::QVariantList;
}

bool isRecord(const QVariant &value) {
    return value.typeId() == QMetaType::QVariantMap;
}

// Values that only the second object has don't matter.
bool areRecordsEqual(const QVariantMap &a, const QVariantMap &b) {
    return std::all_of(a.keyBegin(), a.keyEnd(), [&](const QString &key) {
        // A key that b lacks gives an invalid value here, so {x: 1, y: 2} doesn't equal {x: 1},
        // although {x: 1} equals {x: 1, y: 2}.
        const QVariant one = a.value(key), other = b.value(key);
        if (isRecord(one))
            return isRecord(other) && areRecordsEqual(one.toMap(), other.toMap());
        // Lists inside an object are compared in their order, even if the outer call of equals had
        // sorted set.
        return isList(one)
                   ? isList(other) && ArrayUtilities::equals(one.toList(), other.toList(), false, true)
                   : one == other;
    });
}

bool isMatch(const QVariant &element, const QVariant &value, bool partial) {
    if (!partial)
        return element == value;
    // A nested list must hold the value as one of its items. Anything else is compared as text, so
    // the number 123 matches 12.
    return isList(element) ? element.toList().contains(value) : textOf(element).contains(textOf(value));
}

} // namespace

void ArrayUtilities::swapElementsInArrayCollection(ObservableListBase &list, qsizetype i, qsizetype j) {
    if (i == j)
        return;
    // The first move shifts the lower element up by one, hence the + 1 in the second. With 1 and
    // 3, a b c d becomes a d b c and then a d c b.
    list.move(std::max(i, j), std::min(i, j));
    list.move(std::min(i, j) + 1, std::max(i, j));
}

QVariantList ArrayUtilities::randomize(QVariantList list) {
    return Utils::shuffleArray(list);
}

qsizetype ArrayUtilities::removeItem(QVariantList &list, const QVariant &item) {
    return list.removeIf([&](const QVariant &one) {
        // QVariant takes 1 and "1" as equal, so the types must agree as well. Int and double count
        // as one type: 1 also removes 1.0, but not "1".
        return one == item && (one.typeId() == item.typeId() || (isNumber(one) && isNumber(item)));
    });
}

double ArrayUtilities::sum(const QVariantList &list) {
    double sum = 0;
    for (const QVariant &one : list)
        sum += isNumber(one) ? one.toDouble() : 0;
    return sum;
}

double ArrayUtilities::average(const QVariantList &list) {
    // An empty list gives NaN. In [1, "x", 5] the text adds nothing but is counted: 6 / 3 = 2.
    return list.isEmpty() ? NONE : sum(list) / double(list.size());
}

double ArrayUtilities::max(const QVariantList &list) {
    double result = NONE;
    // NaN is the start because it gives way to the first real number. Elements that aren't numbers
    // become NaN too, and so change nothing.
    for (const QVariant &one : list)
        result = NumberUtil::max(result, toNumber(one));
    return result;
}

double ArrayUtilities::min(const QVariantList &list) {
    double result = NONE;
    for (const QVariant &one : list)
        result = NumberUtil::min(result, toNumber(one));
    return result;
}

bool ArrayUtilities::equals(QVariantList a, QVariantList b, bool sorted, bool deep) {
    if (sorted) {
        const auto byText = [](const QVariant &x, const QVariant &y) { return textOf(x) < textOf(y); };
        // Sorting by text puts values of different types into one order. The lists are copies, so
        // those of the caller keep theirs.
        std::stable_sort(a.begin(), a.end(), byText);
        std::stable_sort(b.begin(), b.end(), byText);
    }
    // Given both ends, std::equal also returns false for lists of different length.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](const QVariant &x, const QVariant &y) {
        if (deep && isList(x))
            return isList(y) && equals(x.toList(), y.toList(), sorted, deep);
        return deep && isRecord(x) ? isRecord(y) && areRecordsEqual(x.toMap(), y.toMap()) : x == y;
    });
}

qsizetype ArrayUtilities::findMatchIndex(const QVariantList &list, const QVariant &value, qsizetype from,
                                         bool partial) {
    for (qsizetype i = std::max<qsizetype>(from, 0); i < list.size(); ++i) {
        if (isMatch(list.at(i), value, partial))
            return i;
    }
    return -1;
}

qsizetype ArrayUtilities::findLastMatchIndex(const QVariantList &list, const QVariant &value, qsizetype from,
                                             bool partial) {
    // An index past the end starts at the last element. For an empty list, i starts at -1 and the
    // loop doesn't run.
    for (qsizetype i = from < 0 ? list.size() - 1 : std::min(from, list.size() - 1); i >= 0; --i) {
        if (isMatch(list.at(i), value, partial))
            return i;
    }
    return -1;
}

QList<qsizetype> ArrayUtilities::findMatchIndices(const QVariantList &list, const QVariant &value,
                                                  bool partial) {
    QList<qsizetype> all;
    for (qsizetype i = findMatchIndex(list, value, 0, partial); i >= 0;
         i = findMatchIndex(list, value, i + 1, partial))
        all += i;
    return all;
}

QString ArrayUtilities::toString(const QVariant &record, int level) {
    const QString indent(level, '\t');
    QString text;
    for (const auto &[name, value] : Utils::propertiesOf(record)) {
        // Nested values go in front of the text so far and plain ones behind it. If a is plain and
        // b and c are nested, visited in that order, the result shows c, b, a.
        if (Utils::isNested(value))
            text = indent + "** " + name + " **\n" + toString(value, level + 1) + text;
        else
            text += indent + name + ':' + textOf(value) + '\n';
    }
    return text;
}

} // namespace palvant
