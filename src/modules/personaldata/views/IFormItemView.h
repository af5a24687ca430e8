#pragma once

#include "core/validation/ValidateManager.h"
#include "modules/personaldata/fields/ProfileFieldValue.h"
#include "platform/widgets/FormItem.h"

namespace palvant::personaldata {

// A row of a profile's form. What the participant enters goes into the value at once, and what the server
// says of it stands below.
class IFormItemView : public FormItem {
    Q_OBJECT

public:
    // What must hold before a save; none where nothing can be wrong, or nothing can be put right.
    virtual std::optional<Validator> validator() const { return {}; }

protected:
    IFormItemView(const QString &label, QWidget *content, std::shared_ptr<StringProfileFieldValue> value);

    const std::shared_ptr<StringProfileFieldValue> m_value;
};

} // namespace palvant::personaldata
