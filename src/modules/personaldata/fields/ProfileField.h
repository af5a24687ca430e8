#pragma once

#include "lib/records/ObservableList.h"
#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// The type at the head of a field's record, exactly as the server sends it.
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

// Something that a profile tells of a participant. The value stands apart, and names its field.
class ProfileField : public PlainRecord<ProfileField> {
public:
    // A new field of that type; none when there is no such type.
    static std::shared_ptr<ProfileField> getSybclassByType(const QString &type);

    // Forms have a row for it. What has none is kept, but not shown.
    virtual bool hasRow() const { return false; }

    QString lineOfText() const override { return label; }

    Field<QString> type{this, "type"};
    Field<QString> name{this, "name"};
    Field<QString> label{this, "label"};
    Field<bool> visible{this, "visible"};
    Field<bool> enabled{this, "enabled"}; // may be edited
    Field<bool> required{this, "required"};
    Field<QString> description{this, "description"};
    auto fields() { return std::tie(type, name, label, visible, enabled, required, description); }
};

// A line to type in.
class InputProfileField final : public ProfileField {
public:
    bool hasRow() const override { return visible; }
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    Field<QString> format{this, "format"}; // "email", or any text
    Field<int> length{this, "length"};     // the longest text; 0 for any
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

// What the participant takes part as.
class RolesProfileField final : public RadioProfileField {
public:
    bool hasRow() const override { return visible; }
};

class PhotoProfileField final : public ProfileField {
public:
    bool hasRow() const override; // only at a computer
};

} // namespace palvant::personaldata
