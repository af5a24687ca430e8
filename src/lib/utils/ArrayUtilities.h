#pragma once

#include "lib/records/ObservableList.h"

#include <QVariantList>

namespace palvant {

// Functions for lists of values of any kind. Two values are equal if QVariant says so: the number 1 and the
// text "1" are equal.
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
    // Removes all elements that are equal to the item and of the same type. Returns how many there were.
    static qsizetype removeItem(QVariantList &list, const QVariant &item);

    // Only numbers are added up. For the average, the sum is divided by the count of all elements.
    static double sum(const QVariantList &list);
    static double average(const QVariantList &list);
    // Texts that hold a number count, too. NaN if there is no number.
    static double max(const QVariantList &list);
    static double min(const QVariantList &list);

    // sorted: the order of the elements doesn't matter. deep: nested lists and objects are compared by their
    // contents.
    static bool equals(QVariantList a, QVariantList b, bool sorted = false, bool deep = false);

    // Searches forwards from the index, or backwards from it (-1 means from the end). Returns -1 if nothing
    // is found. partial: an element also matches if it contains the value.
    static qsizetype findMatchIndex(const QVariantList &list, const QVariant &value, qsizetype from = 0,
                                    bool partial = false);
    static qsizetype findLastMatchIndex(const QVariantList &list, const QVariant &value, qsizetype from = -1,
                                        bool partial = false);
    static QList<qsizetype> findMatchIndices(const QVariantList &list, const QVariant &value,
                                             bool partial = false);

    // One value on each line. Nested values are indented.
    static QString toString(const QVariant &record, int level = 0);
};

} // namespace palvant
