#include "lib/records/ObservableList.h"

#include "platform/widgets/LongText.h"

namespace palvant {

QModelIndexList eachOnce(QModelIndexList cells) {
    QSet<QModelIndex> taken;
    for (QModelIndex &cell : cells) {
        if (taken.contains(cell))
            cell = {};
        taken.insert(cell);
    }
    return cells;
}

ObservableListBase::~ObservableListBase() {
    for (const Pointer &record : m_records)
        unwatch(record);
}

int ObservableListBase::rowCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : int(m_records.size());
}

QVariant ObservableListBase::data(const QModelIndex &index, int role) const {
    if (!index.isValid() || index.row() >= int(m_records.size()))
        return {};
    const Pointer &record = m_records[std::size_t(index.row())];
    switch (role) {
    case Qt::DisplayRole:
        return shownPart(record->lineOfText(), longestLine);
    case Qt::AccessibleTextRole:
        return shownPart(record->lineOfText());
    case Qt::AccessibleDescriptionRole:
        return record->description();
    case RecordRole:
        return QVariant::fromValue(record);
    default:
        return {};
    }
}

void ObservableListBase::clear() {
    if (!m_records.empty())
        resetRecords({});
}

void ObservableListBase::removeAt(qsizetype index, qsizetype count) {
    if (count < 1)
        return;
    Q_ASSERT(index >= 0 && index + count <= size());
    beginRemoveRows({}, int(index), int(index + count - 1));
    const auto from = m_records.begin() + index;
    // Keeps the removed records until the signals were emitted, since the receivers may still look at them.
    const std::vector<Pointer> removed(from, from + count);
    m_records.erase(from, from + count);
    for (const Pointer &record : removed)
        unwatch(record);
    endRemoveRows();
    emit listChanged();
}

void ObservableListBase::move(qsizetype from, qsizetype to) {
    if (from == to)
        return;
    beginMoveRows({}, int(from), int(from), {}, int(to > from ? to + 1 : to));
    Pointer record = std::move(m_records[std::size_t(from)]);
    m_records.erase(m_records.begin() + from);
    m_records.insert(m_records.begin() + to, std::move(record));
    endMoveRows();
    emit listChanged();
}

void ObservableListBase::insertRecords(qsizetype index, std::vector<Pointer> records) {
    if (records.empty())
        return;
    beginInsertRows({}, int(index), int(index + qsizetype(records.size()) - 1));
    for (const Pointer &record : records)
        watch(record);
    m_records.insert(m_records.begin() + index, std::make_move_iterator(records.begin()),
                     std::make_move_iterator(records.end()));
    endInsertRows();
    emit listChanged();
}

void ObservableListBase::resetRecords(std::vector<Pointer> records) {
    beginResetModel();
    for (const Pointer &record : m_records)
        unwatch(record);
    m_records.swap(records);
    for (const Pointer &record : m_records)
        watch(record);
    endResetModel();
    emit listChanged();
}

void ObservableListBase::replaceRecord(qsizetype index, Pointer record) {
    Pointer &place = m_records.at(std::size_t(index));
    if (place == record)
        return;
    const Pointer replaced = std::exchange(place, std::move(record));
    unwatch(replaced);
    watch(place);
    const QModelIndex row = this->index(int(index));
    emit dataChanged(row, row);
    emit listChanged();
}

void ObservableListBase::removeRecords(const std::function<bool(const Record &)> &leaves, bool isCrowd) {
    constexpr int kMany = 50; // places at which records leave
    std::vector<bool> leaving;
    int places = 0;
    for (const Pointer &record : m_records) {
        const bool isAfterOther = !leaving.empty() && leaving.back();
        leaving.push_back(leaves(*record));
        places += leaving.back() && !isAfterOther;
    }
    if (isCrowd && places >= kMany)
        return removeCrowd(std::move(leaving));
    for (qsizetype end = size(); end > 0; --end) {
        qsizetype start = end;
        while (start > 0 && leaving[std::size_t(start - 1)])
            --start;
        removeAt(start, end - start);
        end = std::max<qsizetype>(start, 1);
    }
}

QModelIndexList ObservableListBase::stayingFirst(QModelIndexList cells) const {
    std::ranges::stable_partition(cells, [this](const QModelIndex &cell) { return !isLeaving(cell.row()); });
    return cells;
}

void ObservableListBase::removeCrowd(std::vector<bool> leaving) {
    m_leaving = std::move(leaving);
    emit layoutAboutToBeChanged();
    const QModelIndexList before = stayingFirst(persistentIndexList());
    std::vector<Pointer> staying, removed;
    std::vector<int> rows; // where each one has gone; of those who leave, where the next one has
    for (std::size_t i = 0; i < m_records.size(); ++i) {
        rows.push_back(int(staying.size()));
        (m_leaving[i] ? removed : staying).push_back(std::move(m_records[i]));
    }
    m_leaving.clear();
    m_records.swap(staying);
    for (const Pointer &record : removed)
        unwatch(record);
    QModelIndexList now;
    for (const QModelIndex &index : before)
        now << this->index(std::min(rows[std::size_t(index.row())], int(size()) - 1));
    changePersistentIndexList(before, eachOnce(now));
    emit layoutChanged();
    emit listChanged();
}

qsizetype ObservableListBase::indexOfRecord(const Record *record) const {
    const auto found = std::find_if(m_records.begin(), m_records.end(),
                                    [&](const Pointer &one) { return one.get() == record; });
    return found == m_records.end() ? -1 : found - m_records.begin();
}

void ObservableListBase::unwatch(const Pointer &record) {
    auto &lists = record->m_lists;
    lists.erase(std::ranges::find(lists, this));
}

ObservableListBase::Pointer ObservableListBase::fieldChanged(Record *record, const QString &name) {
    const auto isAt = [&](qsizetype index) {
        return index < size() && m_records[std::size_t(index)].get() == record;
    };
    // When many records change, they usually do so one after the other. So the last index and the next one
    // are tried first.
    const qsizetype index = isAt(m_lastChanged)       ? m_lastChanged
                            : isAt(m_lastChanged + 1) ? m_lastChanged + 1
                                                      : indexOfRecord(record);
    if (index < 0)
        return nullptr;
    m_lastChanged = index;
    const Pointer held = m_records[std::size_t(index)];
    const QModelIndex row = this->index(int(index));
    emit dataChanged(row, row);
    emit recordChanged(record, name);
    return held;
}

} // namespace palvant
