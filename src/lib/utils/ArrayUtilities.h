#pragma once

#include "lib/records/ObservableList.h"

#include <QVariantList>

namespace palvant {

// Lists of values of any kind. Copying needs no help: a list and all that is in it are copied by assigning
// it. Values are equal as QVariant finds them equal: the number 1 and the text "1" are.
class ArrayUtilities {
public:
    template<class T>
    static std::unique_ptr<ObservableList<T>> cloneArrayCollection(const ObservableList<T> &list) {
        auto copy = std::make_unique<ObservableList<T>>();
        for (const auto &item : list)
            copy->append(item);
        return copy;
    }
    static void swapElementsInArrayCollection(ObservableListBase &list, qsizetype i, qsizetype j);
    static void switchElements(QVariantList &list, qsizetype i, qsizetype j) { list.swapItemsAt(i, j); }
    // The same elements in random order.
    static QVariantList randomize(QVariantList list);
    // Of all elements of that kind and value; tells how many there were.
    static qsizetype removeItem(QVariantList &list, const QVariant &item);

    // Of the numbers alone; the average is over all elements.
    static double sum(const QVariantList &list);
    static double average(const QVariantList &list);
    // Also of numbers that are written out; NaN without any.
    static double max(const QVariantList &list);
    static double min(const QVariantList &list);

    // In any order when sorted first; deep compares what is in nested lists and objects.
    static bool equals(QVariantList a, QVariantList b, bool sorted = false, bool deep = false);

    // The next match from that index on, or before it (-1 is the end); -1 when there is none. A partial match
    // is an element that contains the value.
    static qsizetype findMatchIndex(const QVariantList &list, const QVariant &value, qsizetype from = 0,
                                    bool partial = false);
    static qsizetype findLastMatchIndex(const QVariantList &list, const QVariant &value, qsizetype from = -1,
                                        bool partial = false);
    static QList<qsizetype> findMatchIndices(const QVariantList &list, const QVariant &value,
                                             bool partial = false);

    // The values line by line, each level further in.
    static QString toString(const QVariant &record, int level = 0);
};

} // namespace palvant
