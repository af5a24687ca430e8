#include "modules/personaldata/views/FormItemsFactory.h"

#include "modules/personaldata/views/InputFormItem.h"
#include "modules/personaldata/views/RolesItem.h"

namespace palvant::personaldata {

QList<IFormItemView *> FormItemsFactory::getFormItems(const Profile &profile, bool editable) {
    QList<IFormItemView *> items;
    for (const auto &field : profile.fields) {
        const auto value =
            std::dynamic_pointer_cast<StringProfileFieldValue>(profile.getValueByFieldName(field->name));
        if (!field->hasRow() || !value)
            continue;
        if (const auto *input = dynamic_cast<const InputProfileField *>(field.get()))
            items.append(new InputFormItem(*input, value, editable));
        else if (const auto *roles = dynamic_cast<const RolesProfileField *>(field.get()))
            items.append(new RolesItem(*roles, value, editable));
    }
    return items;
}

} // namespace palvant::personaldata
