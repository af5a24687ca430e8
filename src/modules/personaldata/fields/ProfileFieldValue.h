#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// The record of a value begins with one of these types, exactly as the server sends and expects it.
struct ProfileFieldValueType {
    static inline const QString STRING =
        "org.zelvora.palvant.modules.personaldata.fields.values.StringProfileFieldValue";
    static inline const QString DATA =
        "org.zelvora.palvant.modules.personaldata.fields.values.DataProfileFieldValue";
};

// The value of one field of a profile. Each subclass has a `fieldValue` of its own type.
class ProfileFieldValue : public WireRecord {
public:
    // Makes a new value of this type. Returns a null pointer if there is no such type.
    static std::shared_ptr<ProfileFieldValue> getSybclassByType(const QString &type);

    // These read and write what all subclasses have in common.
    void read(ParamsReader &in) override = 0;
    void write(ParamsReader &out) const override = 0;

    Field<QString> type;
    Field<QString> fieldName{this, "fieldName"};
    // Whether the value differs from the server's, so that the next save sends it. Each change of
    // `fieldValue` sets this.
    Field<bool> changed{this, "changed"};
    // The server's objection to the value after the last save.
    Field<QString> error{this, "error"};

protected:
    explicit ProfileFieldValue(const QString &type);
};

class StringProfileFieldValue final : public ProfileFieldValue {
public:
    StringProfileFieldValue() : ProfileFieldValue(ProfileFieldValueType::STRING) {}

    // The server names a guest "[Guest 7]". The guest shall enter a real name, so such a text is read as an
    // empty one that has changed.
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<QString> fieldValue{this, "fieldValue"};
};

class DataProfileFieldValue final : public ProfileFieldValue {
public:
    DataProfileFieldValue() : ProfileFieldValue(ProfileFieldValueType::DATA) {}

    // If the server sends bytes, they count as changed from the start.
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<std::optional<QByteArray>> fieldValue{this, "fieldValue"};
};

} // namespace palvant::personaldata
