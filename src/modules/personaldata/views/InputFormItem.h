#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/views/IFormItemView.h"

namespace palvant::personaldata {

// The row for a text in one line.
class InputFormItem final : public IFormItemView {
    Q_OBJECT

public:
    InputFormItem(const InputProfileField &field, const std::shared_ptr<StringProfileFieldValue> &value);

    std::optional<Validator> validator() const override;

private:
    Validator m_validator;
};

} // namespace palvant::personaldata
