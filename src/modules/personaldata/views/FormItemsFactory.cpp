#include "modules/personaldata/views/FormItemsFactory.h"

#include "modules/personaldata/views/InputFormItem.h"
#include "modules/personaldata/views/RolesItem.h"
#include "platform/widgets/Label.h"

namespace palvant::personaldata {

namespace {

class PlainItem final : public IFormItemView {
public:
    PlainItem(const QString &label, const std::shared_ptr<StringProfileFieldValue> &value)
        : IFormItemView(label, new Label({}, value->fieldValue), value) {
        static_cast<Label *>(input)->setWordWrap(true);
        input->setAccessibleName(value->fieldValue); // a screen reader reads the row's label before this
    }
};

} // namespace

QList<IFormItemView *> FormItemsFactory::getFormItems(const Profile &profile, bool editable) {
    QList<IFormItemView *> items;
    for (const auto &field : profile.fields) {
        const auto value =
            std::dynamic_pointer_cast<StringProfileFieldValue>(profile.getValueByFieldName(field->name));
        if (!field->hasRow() || !value)
            continue;
        if (const auto *roles = dynamic_cast<const RolesProfileField *>(field.get()))
            items.append(new RolesItem(*roles, value, editable));
        const auto *input = dynamic_cast<const InputProfileField *>(field.get());
        if (input && editable)
            items.append(new InputFormItem(*input, value));
        else if (input && !value->fieldValue->isEmpty())
            items.append(new PlainItem(field->label, value));
    }
    return items;
}

} // namespace palvant::personaldata
