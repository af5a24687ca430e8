#include "modules/personaldata/views/RolesItem.h"

#include <QRadioButton>

namespace palvant::personaldata {

RolesItem::RolesItem(const RolesProfileField &field, const std::shared_ptr<StringProfileFieldValue> &value,
                     bool editable)
    : IFormItemView({}, new QWidget, value) {
    input->setAccessibleName(field.label);
    setEnabled(editable && field.enabled);
    auto *column = new QVBoxLayout(input);
    column->setContentsMargins(0, 0, 0, 0);
    for (const auto &role : field.items) {
        auto *button = new QRadioButton(QString(role->caption).replace('&', "&&"));
        button->setObjectName(role->value);
        if (m_buttons.buttons().isEmpty() || role->value == value->fieldValue)
            button->setChecked(true);
        m_buttons.addButton(button);
        column->addWidget(button);
    }
    connect(&m_buttons, &QButtonGroup::buttonClicked, this, &RolesItem::writeSelected);
}

void RolesItem::showEvent(QShowEvent *event) {
    IFormItemView::showEvent(event);
    if (isEnabled())
        writeSelected();
}

void RolesItem::writeSelected() {
    if (const QAbstractButton *selected = m_buttons.checkedButton())
        m_value->fieldValue = selected->objectName();
}

} // namespace palvant::personaldata
