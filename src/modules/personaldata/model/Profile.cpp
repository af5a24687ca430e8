#include "modules/personaldata/model/Profile.h"

namespace palvant::personaldata {

void Profile::read(ParamsReader &in) {
    fields.assign(in.readArray<ProfileField>());
    values.assign(in.readArray<ProfileFieldValue>());
}

void Profile::write(ParamsReader &out) const {
    out.writeArray(fields);
    out.writeArray(values);
}

std::shared_ptr<ProfileField> Profile::getFieldByName(const QString &name) const {
    return fields.find([&](const ProfileField &field) { return field.name() == name; });
}

std::shared_ptr<ProfileFieldValue> Profile::getValueByFieldName(const QString &name) const {
    return values.find([&](const ProfileFieldValue &value) { return value.fieldName() == name; });
}

std::vector<std::shared_ptr<ProfileFieldValue>> Profile::changedValues() const {
    std::vector<std::shared_ptr<ProfileFieldValue>> changed;
    for (const auto &value : values) {
        const auto field = getFieldByName(value->fieldName);
        if (value->changed && field && field->hasRow() && field->enabled)
            changed.push_back(value);
    }
    return changed;
}

void Profile::cleanErrors() {
    globalError = QString();
    for (const auto &value : values)
        value->error = QString();
}

} // namespace palvant::personaldata
