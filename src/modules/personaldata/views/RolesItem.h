#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/views/IFormItemView.h"

#include <QButtonGroup>

namespace palvant::personaldata {

// The role in which the participant takes part, with one button for each role. If the value is none of the
// roles, the first one is selected, and is written into the value as soon as the participant sees the row.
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
