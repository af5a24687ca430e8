#pragma once

#include <QMap>
#include <QString>

#include <functional>

namespace palvant {

// The participant's changes to records that the server hasn't answered yet. The server stores a record as it
// is sent. So each record that is sent has to contain these changes, or it would undo them.
template<class Sent>
class SentChanges {
public:
    using Change = std::function<void(Sent &)>;

    // Returns a number. Call `answered` with it when the server has answered.
    int sent(const QString &id, Change change) {
        m_changes.insert(++m_last, {id, std::move(change)});
        return m_last;
    }
    void answered(int number) { m_changes.remove(number); }
    void clear() { m_changes.clear(); }

    // Makes the changes to the record of this id once more, in the same order.
    void apply(const QString &id, Sent &record) const {
        for (const auto &[changedId, change] : m_changes) {
            if (changedId == id)
                change(record);
        }
    }

private:
    QMap<int, std::pair<QString, Change>> m_changes;
    int m_last = 0;
};

} // namespace palvant
