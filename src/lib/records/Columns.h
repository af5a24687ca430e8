#pragma once

#include "lib/records/ObservableList.h"

#include <QIcon>
#include <QSortFilterProxyModel>

#include <functional>

namespace palvant {

// Shows an observable list in a view with columns. It can be sorted by each column, and filtered:
//
//     auto *people = new Columns<UserVO>(users, view);
//     people->add("Name", [](const UserVO &user) { return user.name(); });
//     people->setFilter([](const UserVO &user) { return user.hand(); });
//     view->setModel(people);
//
// A cell also gives its record, for `RecordRole`, so that a delegate can paint more than a text.
class ColumnsBase : public QSortFilterProxyModel {
    Q_OBJECT

public:
    // Shows a picture in place of a column's title, for narrow columns. The title becomes the tool tip.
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

    // Adds a column. It is sorted by sortKey or, without one, by its text.
    void add(const QString &title, std::function<QVariant(const T &)> text,
             std::function<QVariant(const T &)> sortKey = {}) {
        addColumn(title, of(std::move(text)), of(std::move(sortKey)));
    }
    // Shows only the records for which the function returns true. A record is checked again when one of its
    // fields changes. If the result also depends on other things, call this again when they change.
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
