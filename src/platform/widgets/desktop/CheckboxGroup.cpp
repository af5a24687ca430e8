#include "platform/widgets/desktop/CheckboxGroup.h"

namespace palvant {

void CheckboxGroup::setSelectedValue(const QVariantList &values) {
    m_selected = values;
    emit selectedValueChanged();
}

CheckboxExtended::CheckboxExtended(const QString &label, CheckboxGroup *group, const QVariant &value,
                                   QWidget *parent)
    : QCheckBox(QString(label).replace("&", "&&"), parent), m_group(group), m_value(value) {
    connect(this, &QCheckBox::toggled, this, &CheckboxExtended::updateGroup);
    connect(group, &CheckboxGroup::selectedValueChanged, this, [this] {
        if (m_group->selectedValue().contains(m_value))
            setChecked(true);
    });
    setChecked(group->selectedValue().contains(value));
}

void CheckboxExtended::setValue(const QVariant &value) {
    if (m_group && value != m_value)
        m_group->m_selected.removeOne(m_value);
    m_value = value;
    updateGroup();
}

void CheckboxExtended::updateGroup() {
    if (!m_group)
        return;
    QVariantList &selected = m_group->m_selected;
    if (!isChecked())
        selected.removeOne(m_value);
    else if (!selected.contains(m_value))
        selected.append(m_value);
}

} // namespace palvant
