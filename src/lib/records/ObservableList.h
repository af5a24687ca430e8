#pragma once

#include "lib/records/Record.h"

#include <QAbstractListModel>

#include <memory>
#include <vector>

namespace palvant {

// Two persistent indexes must not get the same cell: Qt forgets one of them, and uses it after the model was
// deleted. Where a cell comes again, this returns an invalid index.
QModelIndexList eachOnce(QModelIndexList cells);

// The common part of all observable lists. It is a Qt item model whose rows are records, so Qt's views can
// show it directly. The signals of the item model tell which rows were added, removed or moved.
class ObservableListBase : public QAbstractListModel {
    Q_OBJECT

public:
    enum Role { RecordRole = Qt::UserRole };

    using QAbstractListModel::QAbstractListModel;
    ~ObservableListBase() override;

    int rowCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;

    qsizetype size() const { return qsizetype(m_records.size()); }
    bool isEmpty() const { return m_records.empty(); }
    void clear();
    void removeAt(qsizetype index, qsizetype count = 1);
    // Moves a record so that it stands at the index `to` afterwards.
    void move(qsizetype from, qsizetype to);
    // During layoutAboutToBeChanged: the record there is one of a crowd that leaves.
    bool isLeaving(int row) const { return !m_leaving.empty() && m_leaving[std::size_t(row)]; }
    // Then, those who stay stand before those who leave. Thus eachOnce() leaves them their cells.
    QModelIndexList stayingFirst(QModelIndexList cells) const;

signals:
    // Emitted after records were added, removed, replaced or moved.
    void listChanged();
    // Emitted after dataChanged(), when a field of a record has changed.
    void recordChanged(palvant::Record *record, const QString &field);

protected:
    using Pointer = std::shared_ptr<Record>;

    void insertRecords(qsizetype index, std::vector<Pointer> records);
    void resetRecords(std::vector<Pointer> records);
    void removeRecords(const std::function<bool(const Record &)> &leaves, bool isCrowd);
    void replaceRecord(qsizetype index, Pointer record);
    qsizetype indexOfRecord(const Record *record) const;
    const std::vector<Pointer> &records() const { return m_records; }

private:
    friend class Record;

    void removeCrowd(std::vector<bool> leaving);
    void watch(const Pointer &record) { record->m_lists.push_back(this); }
    void unwatch(const Pointer &record);
    // Returns the pointer by which this list holds the record. Thus the record exists at least until the
    // caller drops the pointer. A null pointer if the record isn't in the list.
    Pointer fieldChanged(Record *record, const QString &name);

    std::vector<Pointer> m_records;
    std::vector<bool> m_leaving; // by row, while a crowd leaves
    qsizetype m_lastChanged = 0;
};

// A list of shared records.
template<class T>
class ObservableList final : public ObservableListBase {
public:
    using Item = std::shared_ptr<T>;

    using ObservableListBase::ObservableListBase;

    Item at(qsizetype index) const { return std::static_pointer_cast<T>(records().at(std::size_t(index))); }
    Item first() const { return isEmpty() ? nullptr : at(0); }
    Item last() const { return isEmpty() ? nullptr : at(size() - 1); }

    void append(Item item) { insert(size(), std::move(item)); }
    void append(const std::vector<Item> &items) { insertRecords(size(), {items.begin(), items.end()}); }
    void insert(qsizetype index, Item item) {
        std::vector<Pointer> one;
        one.push_back(std::move(item));
        insertRecords(index, std::move(one));
    }
    // Replaces all records, with a single reset of the model.
    void assign(const std::vector<Item> &items) { resetRecords({items.begin(), items.end()}); }
    // Makes the list hold exactly these records, in this order, and tells only of what has changed.
    void arrange(const QList<Item> &items) {
        const auto isAt = [this](qsizetype index, const Item &item) {
            return index < size() && records()[std::size_t(index)].get() == item.get();
        };
        for (qsizetype i = 0; i < items.size(); ++i) {
            if (isAt(i, items[i]))
                continue;
            const qsizetype place = indexOf(items[i]);
            if (place < i)
                insert(std::min(i, size()), items[i]);
            else if (i + 1 < items.size() && isAt(i, items[i + 1]))
                move(place, i);
            else
                removeAt(i, place - i); // those between have gone, or come again further down
        }
        removeAt(items.size(), size() - items.size());
    }
    void replace(qsizetype index, Item item) { replaceRecord(index, std::move(item)); }

    qsizetype indexOf(const Record *item) const { return indexOfRecord(item); }
    qsizetype indexOf(const Item &item) const { return indexOfRecord(item.get()); }
    bool contains(const Item &item) const { return indexOf(item) >= 0; }
    bool remove(const Item &item) {
        const qsizetype index = indexOf(item);
        if (index >= 0)
            removeAt(index);
        return index >= 0;
    }
    // Removes all items for which the test returns true.
    template<class Test>
    void removeIf(Test test) {
        removeRecords([&](const Record &record) { return test(static_cast<const T &>(record)); }, false);
    }
    // The same; where many leave from many places, one layoutChanged tells of all, since each notice has its
    // price.
    template<class Test>
    void removeCrowd(Test test) {
        removeRecords([&](const Record &record) { return test(static_cast<const T &>(record)); }, true);
    }

    // The first item for which the test returns true, or a null pointer.
    template<class Test>
    Item find(Test test) const {
        for (const Item item : *this) {
            if (test(*item))
                return item;
        }
        return nullptr;
    }

    class Iterator {
    public:
        using value_type = Item;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        explicit Iterator(std::vector<Pointer>::const_iterator at) : m_at(at) {}
        Item operator*() const { return std::static_pointer_cast<T>(*m_at); }
        Iterator &operator++() {
            ++m_at;
            return *this;
        }
        Iterator operator++(int) { return Iterator(m_at++); }
        bool operator==(const Iterator &other) const = default;

    private:
        std::vector<Pointer>::const_iterator m_at;
    };
    Iterator begin() const { return Iterator(records().begin()); }
    Iterator end() const { return Iterator(records().end()); }
};

} // namespace palvant

Q_DECLARE_METATYPE(std::shared_ptr<palvant::Record>)
