#pragma once

#include "lib/records/ObservableList.h"

#include <QIcon>
#include <QSortFilterProxyModel>

#include <functional>

namespace palvant {

// An observable list for a view with columns, sorted by any of them, and filtered:
//
//     auto *people = new Columns<UserVO>(users, view);
//     people->add("Name", [](const UserVO &user) { return user.name(); });
//     people->setFilter([](const UserVO &user) { return user.hand(); });
//     view->setModel(people);
//
// Each cell gives its record, as the list does (`RecordRole`), for those who paint more than a text.
class ColumnsBase : public QSortFilterProxyModel {
    Q_OBJECT

public:
    // Stands for the title of a narrow column, which becomes its hint.
    void setPicture(int column, const QIcon &picture) { m_pictures[column] = picture; }

    QVariant headerData(int column, Qt::Orientation orientation, int role) const override;

protected:
    using Read = std::function<QVariant(const Record &)>;

    ColumnsBase(ObservableListBase &list, QObject *parent);

    void addColumn(const QString &title, Read text, Read sortKey);
    void setRule(std::function<bool(const Record &)> accepts);
    std::shared_ptr<Record> recordAt(const QModelIndex &index) const;

    bool filterAcceptsRow(int row, const QModelIndex &) const override;
    bool lessThan(const QModelIndex &left, const QModelIndex &right) const override;

private:
    class Table;

    int nextStaying(int row) const;

    Table *m_table;
    QHash<int, QIcon> m_pictures;
    std::function<bool(const Record &)> m_accepts;
};

template<class T>
class Columns final : public ColumnsBase {
public:
    explicit Columns(ObservableList<T> &list, QObject *parent = nullptr) : ColumnsBase(list, parent) {}

    // Sorted by its text, unless there is a key of its own for that.
    void add(const QString &title, std::function<QVariant(const T &)> text,
             std::function<QVariant(const T &)> sortKey = {}) {
        addColumn(title, of(std::move(text)), of(std::move(sortKey)));
    }
    // Again, whenever it would answer otherwise for the same record.
    void setFilter(std::function<bool(const T &)> accepts) { setRule(of(std::move(accepts))); }

    std::shared_ptr<T> at(const QModelIndex &index) const {
        return std::static_pointer_cast<T>(recordAt(index));
    }

private:
    template<class Result>
    static std::function<Result(const Record &)> of(std::function<Result(const T &)> read) {
        if (!read)
            return {};
        return
            [read = std::move(read)](const Record &record) { return read(static_cast<const T &>(record)); };
    }
};

} // namespace palvant
