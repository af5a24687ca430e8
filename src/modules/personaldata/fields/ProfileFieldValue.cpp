#include "modules/personaldata/fields/ProfileFieldValue.h"

namespace palvant::personaldata {

std::shared_ptr<ProfileFieldValue> ProfileFieldValue::getSybclassByType(const QString &type) {
    if (type == ProfileFieldValueType::STRING)
        return std::make_shared<StringProfileFieldValue>();
    if (type == ProfileFieldValueType::DATA)
        return std::make_shared<DataProfileFieldValue>();
    return nullptr;
}

ProfileFieldValue::ProfileFieldValue(const QString &type) : type(this, "type", type) {
    connect(this, &Record::fieldChanged, this, [this](const QString &name) {
        if (name == "fieldValue")
            changed = true;
    });
}

void ProfileFieldValue::read(ParamsReader &in) {
    type = in.readString();
    fieldName = in.readString();
}

void ProfileFieldValue::write(ParamsReader &out) const {
    out.writeString(type);
    out.writeString(fieldName);
}

void StringProfileFieldValue::read(ParamsReader &in) {
    ProfileFieldValue::read(in);
    static const QRegularExpression guestName("\\[.*\\]");
    const QString text = in.readString();
    const bool isGuest = text.contains(guestName);
    fieldValue = isGuest ? QString() : text;
    changed = isGuest;
}

void StringProfileFieldValue::write(ParamsReader &out) const {
    ProfileFieldValue::write(out);
    out.writeString(fieldValue);
}

void DataProfileFieldValue::read(ParamsReader &in) {
    ProfileFieldValue::read(in);
    fieldValue = in.readByteArray();
}

void DataProfileFieldValue::write(ParamsReader &out) const {
    ProfileFieldValue::write(out);
    out.writeByteArray(fieldValue);
}

} // namespace palvant::personaldata
