#pragma once

#include "lib/records/ObservableList.h"
#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// The record of a field begins with one of these types, exactly as the server sends it.
struct ProfileFieldType {
    static inline const QString INPUT =
        "org.zelvora.palvant.modules.personaldata.fields.input.InputProfileField";
    static inline const QString ENUM =
        "org.zelvora.palvant.modules.personaldata.fields.enumerated.EnumeratedProfileField";
    static inline const QString COMBO =
        "org.zelvora.palvant.modules.personaldata.fields.enumerated.ComboProfileField";
    static inline const QString RADIO =
        "org.zelvora.palvant.modules.personaldata.fields.enumerated.RadioProfileField";
    static inline const QString ROLES =
        "org.zelvora.palvant.modules.personaldata.fields.enumerated.RolesProfileField";
    static inline const QString PHOTO =
        "org.zelvora.palvant.modules.personaldata.fields.photo.PhotoProfileField";
};

// One field of a profile, without its value: that is a ProfileFieldValue, which holds the field's name.
class ProfileField : public PlainRecord<ProfileField> {
public:
    // Makes a new field of this type. Returns a null pointer if there is no such type.
    static std::shared_ptr<ProfileField> getSybclassByType(const QString &type);

    // Whether forms have a row for this field. A field without a row is kept, but not shown.
    virtual bool hasRow() const { return false; }

    QString lineOfText() const override { return label; }

    Field<QString> type{this, "type"};
    Field<QString> name{this, "name"};
    Field<QString> label{this, "label"};
    Field<bool> visible{this, "visible"};
    Field<bool> enabled{this, "enabled"}; // whether the participant may edit it
    Field<bool> required{this, "required"};
    Field<QString> description{this, "description"};
    auto fields() { return std::tie(type, name, label, visible, enabled, required, description); }
};

// A text in one line, which the participant types.
class InputProfileField final : public ProfileField {
public:
    bool hasRow() const override { return visible; }
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<QString> format{this, "format"}; // "email"; with any other format, every text is allowed
    Field<int> length{this, "length"};     // how many characters are allowed; 0: any number
};

class EnumeratedProfileFieldItem final : public PlainRecord<EnumeratedProfileFieldItem> {
public:
    QString lineOfText() const override { return caption; }

    Field<QString> value{this, "value"};
    Field<QString> caption{this, "caption"};
    auto fields() { return std::tie(value, caption); }
};

// One of several choices.
class EnumeratedProfileField : public ProfileField {
public:
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    ObservableList<EnumeratedProfileFieldItem> items;
};

class ComboProfileField final : public EnumeratedProfileField {};

class RadioProfileField : public EnumeratedProfileField {
public:
    static inline const QString HORIZONTAL = "horizontal";
    static inline const QString VERTICAL = "vertical";

    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<QString> direction{this, "direction", HORIZONTAL};
};

// The role in which the participant takes part.
class RolesProfileField final : public RadioProfileField {
public:
    bool hasRow() const override { return visible; }
};

class PhotoProfileField final : public ProfileField {
public:
    bool hasRow() const override; // never in the phone client
};

} // namespace palvant::personaldata
