#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/views/IFormItemView.h"

#include <QButtonGroup>

namespace palvant::personaldata {

// What the participant takes part as: one button for each role, the first one selected unless the value says
// otherwise. A selection that differs from the value is written into it as soon as the participant sees it.
class RolesItem final : public IFormItemView {
    Q_OBJECT

public:
    RolesItem(const RolesProfileField &field, const std::shared_ptr<StringProfileFieldValue> &value,
              bool editable);

protected:
    void showEvent(QShowEvent *event) override;

private:
    void writeSelected();

    QButtonGroup m_buttons;
};

} // namespace palvant::personaldata
