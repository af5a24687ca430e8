#pragma once

#include "core/validation/ValidateManager.h"
#include "modules/personaldata/fields/ProfileFieldValue.h"
#include "platform/widgets/FormItem.h"

namespace palvant::personaldata {

// A row of a profile's form. What the participant enters is written into the value at once. If the server
// objects to the value, that stands below the input.
class IFormItemView : public FormItem {
    Q_OBJECT

public:
    // How to check the input before a save. Nothing if every input is right, or if it can't be edited.
    virtual std::optional<Validator> validator() const { return {}; }

protected:
    IFormItemView(const QString &label, QWidget *content, std::shared_ptr<StringProfileFieldValue> value);

    const std::shared_ptr<StringProfileFieldValue> m_value;
};

} // namespace palvant::personaldata
