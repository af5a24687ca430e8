#include "lib/records/Record.h"

#include "lib/records/ObservableList.h"

#include <unordered_map>

namespace palvant {

const QString &FieldBase::name() const {
    static std::unordered_map<const void *, QString> names; // references to its values stay valid
    QString &name = names[m_name];
    if (name.isNull())
        name = QString::fromLatin1(m_name);
    return name;
}

// The lists announce the change first. Their receivers may remove the record from the lists. So it is held
// here, or it could be deleted before it emits its own signal.
void Record::announce(const QString &field) {
    std::shared_ptr<Record> held;
    for (std::size_t i = m_lists.size(); i > 0; i = std::min(i - 1, m_lists.size())) {
        if (auto record = m_lists[i - 1]->fieldChanged(this, field))
            held = std::move(record);
    }
    emit fieldChanged(field);
}

FieldBase *Record::field(QStringView name) const {
    for (FieldBase *one = m_lastField; one; one = one->m_before) {
        if (name == QLatin1StringView(one->m_name))
            return one;
    }
    return nullptr;
}

std::vector<const FieldBase *> Record::fields() const {
    std::vector<const FieldBase *> all;
    for (const FieldBase *one = m_lastField; one; one = one->m_before)
        all.push_back(one);
    std::ranges::reverse(all);
    return all;
}

std::shared_ptr<void> Record::changeSent() {
    const auto change = std::make_shared<char>();
    m_sentChange = change;
    return change;
}

void Record::changeAnswered(const std::shared_ptr<void> &change, bool isAccepted) {
    if (change != m_sentChange.lock())
        return;
    m_sentChange.reset();
    for (FieldBase *one = m_lastField; one; one = one->m_before)
        one->changeAnswered(isAccepted);
}

} // namespace palvant
