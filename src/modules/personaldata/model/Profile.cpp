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

void Profile::cleanErrors() {
    globalError = QString();
    for (const auto &value : values)
        value->error = QString();
}

} // namespace palvant::personaldata
