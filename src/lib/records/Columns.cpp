#include "lib/records/Columns.h"

#include "platform/widgets/LongText.h"

#include <QCollator>

namespace palvant {

static constexpr int SortRole = ObservableListBase::RecordRole + 1;

// The list with its columns, in the order of the list. Changes of several records in one event are announced
// together, since after each announcement thousands of rows may be sorted again.
class ColumnsBase::Table : public QAbstractTableModel {
public:
    struct Column {
        QString title;
        Read text, sortKey;
    };

    Table(ObservableListBase &list, ColumnsBase *parent) : QAbstractTableModel(parent), m_list(&list) {
        using Model = QAbstractItemModel;
        const auto begin = [this](auto step) {
            return [this, step](const QModelIndex &, int first, int last) {
                tellChanged();
                (this->*step)({}, first, last);
            };
        };
        connect(&list, &Model::rowsAboutToBeInserted, this, begin(&Table::beginInsertRows));
        connect(&list, &Model::rowsInserted, this, &Table::endInsertRows);
        connect(&list, &Model::rowsAboutToBeRemoved, this, begin(&Table::beginRemoveRows));
        connect(&list, &Model::rowsRemoved, this, &Table::endRemoveRows);
        connect(&list, &Model::rowsAboutToBeMoved, this,
                [this](const QModelIndex &, int first, int last, const QModelIndex &, int to) {
                    tellChanged();
                    beginMoveRows({}, first, last, {}, to);
                });
        connect(&list, &Model::rowsMoved, this, &Table::endMoveRows);
        connect(&list, &Model::modelAboutToBeReset, this, [this] {
            m_changed = {};
            ++m_turn;
            beginResetModel();
        });
        connect(&list, &Model::modelReset, this, &Table::endResetModel);
        connect(&list, &Model::layoutAboutToBeChanged, this, [this, parent] {
            tellChanged();
            emit layoutAboutToBeChanged();
            const QModelIndexList before = m_list->stayingFirst(persistentIndexList());
            for (const QModelIndex &index : before)
                m_kept.emplace_back(index, m_list->index(parent->nextStaying(index.row())));
        });
        connect(&list, &Model::layoutChanged, this, [this] {
            QModelIndexList before, now;
            for (const auto &[index, row] : std::exchange(m_kept, {})) {
                before << index;
                now << this->index(row.row(), index.column());
            }
            changePersistentIndexList(before, eachOnce(now));
            emit layoutChanged();
        });
        connect(&list, &Model::dataChanged, this, [this](const QModelIndex &first, const QModelIndex &last) {
            change(first.row(), last.row());
        });
        connect(&list, &QObject::destroyed, this, [this] {
            beginResetModel();
            m_list = nullptr;
            endResetModel();
        });
    }

    void add(Column column) {
        beginInsertColumns({}, int(m_columns.size()), int(m_columns.size()));
        m_columns.push_back(std::move(column));
        endInsertColumns();
    }

    const Column *column(int number) const {
        return std::size_t(number) < m_columns.size() ? &m_columns[std::size_t(number)] : nullptr;
    }
    std::shared_ptr<Record> recordAt(int row) const {
        return m_list->data(m_list->index(row), ObservableListBase::RecordRole)
            .value<std::shared_ptr<Record>>();
    }

    bool isLeaving(int row) const { return m_list->isLeaving(row); }

    int rowCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() || !m_list ? 0 : m_list->rowCount();
    }
    int columnCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : int(m_columns.size());
    }
    QVariant data(const QModelIndex &index, int role) const override {
        if (!index.isValid()) // when there is no current row, Qt's views still ask for it on Ctrl+C
            return {};
        const Column &column = m_columns[std::size_t(index.column())];
        switch (role) {
        case Qt::DisplayRole:
        case Qt::AccessibleTextRole: {
            const QVariant value = column.text(*recordAt(index.row()));
            return value.typeId() == QMetaType::QString ? shownPart(value.toString(), longestLine) : value;
        }
        case SortRole:
            return (column.sortKey ? column.sortKey : column.text)(*recordAt(index.row()));
        default:
            return m_list->data(m_list->index(index.row()), role);
        }
    }

    // By which a cell is sorted; none where that is not a text. Comparing keys is much quicker than comparing
    // texts as people sort them.
    const std::optional<QCollatorSortKey> &textKey(const QModelIndex &cell) {
        if (std::exchange(m_keyColumn, cell.column()) != cell.column())
            m_keys.clear();
        if (m_keys.size() != std::size_t(rowCount()))
            m_keys.resize(std::size_t(rowCount()));
        Key &known = m_keys[std::size_t(cell.row())];
        if (std::exchange(known.turn, m_turn) == m_turn)
            return known.key;
        const QVariant value = data(cell, SortRole);
        const bool isText = value.typeId() == QMetaType::QString;
        if (!isText)
            known.key.reset();
        else if (const QString text = value.toString(); !known.key || text != known.text)
            known.key = m_collator.sortKey(known.text = text);
        return known.key;
    }

private:
    struct Key {
        QString text;
        std::optional<QCollatorSortKey> key;
        int turn = 0; // in which it was right
    };

    void change(int first, int last) {
        if (!m_changed)
            QMetaObject::invokeMethod(this, &Table::tellChanged, Qt::QueuedConnection);
        m_changed = m_changed
                        ? std::pair(std::min(first, m_changed->first), std::max(last, m_changed->second))
                        : std::pair(first, last);
    }

    void tellChanged() {
        ++m_turn;
        if (const auto changed = std::exchange(m_changed, {}); changed && !m_columns.empty())
            emit dataChanged(index(changed->first, 0), index(changed->second, columnCount() - 1));
        ++m_turn; // views may have sorted just now, but other rows may follow
    }

    ObservableListBase *m_list;
    std::vector<Column> m_columns;
    std::optional<std::pair<int, int>> m_changed;
    std::vector<std::pair<QModelIndex, QPersistentModelIndex>> m_kept; // while a crowd leaves

    QCollator m_collator;
    std::vector<Key> m_keys; // by row
    int m_keyColumn = -1;
    int m_turn = 1; // counts on whenever rows or their values have changed
};

ColumnsBase::ColumnsBase(ObservableListBase &list, QObject *parent)
    : QSortFilterProxyModel(parent), m_table(new Table(list, this)) {
    setSortRole(SortRole);
    setSortLocaleAware(true);
    setSortCaseSensitivity(Qt::CaseInsensitive);
    setSourceModel(m_table);
}

void ColumnsBase::addColumn(const QString &title, Read text, Read sortKey) {
    m_table->add({title, std::move(text), std::move(sortKey)});
}

void ColumnsBase::setRule(std::function<bool(const Record &)> accepts) {
    m_accepts = std::move(accepts);
    invalidateFilter();
}

std::shared_ptr<Record> ColumnsBase::recordAt(const QModelIndex &index) const {
    return index.isValid() ? m_table->recordAt(mapToSource(index).row()) : nullptr;
}

// What marks somebody who leaves goes to the next one who is shown and stays, or else to the one before.
int ColumnsBase::nextStaying(int row) const {
    const int shown = mapFromSource(m_table->index(row, 0)).row();
    for (const int step : {1, -1}) {
        for (int next = shown; next >= 0 && next < rowCount(); next += step) {
            if (const int source = mapToSource(index(next, 0)).row(); !m_table->isLeaving(source))
                return source;
        }
    }
    return row;
}

bool ColumnsBase::filterAcceptsRow(int row, const QModelIndex &) const {
    return !m_accepts || m_accepts(*m_table->recordAt(row));
}

bool ColumnsBase::lessThan(const QModelIndex &left, const QModelIndex &right) const {
    const auto &one = m_table->textKey(left), &other = m_table->textKey(right);
    return one && other ? one->compare(*other) < 0 : QSortFilterProxyModel::lessThan(left, right);
}

QVariant ColumnsBase::headerData(int column, Qt::Orientation orientation, int role) const {
    const Table::Column *found = orientation == Qt::Horizontal ? m_table->column(column) : nullptr;
    const auto picture = m_pictures.find(column);
    const bool hasPicture = picture != m_pictures.end();
    if (found && (role == Qt::DisplayRole || (role == Qt::ToolTipRole && hasPicture)))
        return found->title;
    return found && role == Qt::DecorationRole && hasPicture ? QVariant(*picture) : QVariant();
}

} // namespace palvant
