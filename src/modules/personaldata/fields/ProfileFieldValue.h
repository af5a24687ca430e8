#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// The type at the head of a value's record, exactly as the server sends and expects it.
struct ProfileFieldValueType {
    static inline const QString STRING =
        "org.zelvora.palvant.modules.personaldata.fields.values.StringProfileFieldValue";
    static inline const QString DATA =
        "org.zelvora.palvant.modules.personaldata.fields.values.DataProfileFieldValue";
};

// What stands in one field of a profile. Each kind has a `fieldValue` of its own.
class ProfileFieldValue : public WireRecord {
public:
    // A new value of that type; none when there is no such type.
    static std::shared_ptr<ProfileFieldValue> getSybclassByType(const QString &type);

    // These take and give what all kinds have in common.
    void read(ParamsReader &in) override = 0;
    void write(ParamsReader &out) const override = 0;

    Field<QString> type;
    Field<QString> fieldName{this, "fieldName"};
    // Differs from what the server has: the next save sends it. Each new `fieldValue` sets this.
    Field<bool> changed{this, "changed"};
    // What the server said of it after the last save.
    Field<QString> error{this, "error"};

protected:
    explicit ProfileFieldValue(const QString &type);
};

class StringProfileFieldValue final : public ProfileFieldValue {
public:
    StringProfileFieldValue() : ProfileFieldValue(ProfileFieldValueType::STRING) {}

    // The server names a guest "[Guest 7]". That is no name to keep: the text is empty then, and changed.
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<QString> fieldValue{this, "fieldValue"};
};

class DataProfileFieldValue final : public ProfileFieldValue {
public:
    DataProfileFieldValue() : ProfileFieldValue(ProfileFieldValueType::DATA) {}

    // Bytes count as changed from the first on.
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<std::optional<QByteArray>> fieldValue{this, "fieldValue"};
};

} // namespace palvant::personaldata
