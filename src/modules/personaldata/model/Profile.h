#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/fields/ProfileFieldValue.h"

namespace palvant::personaldata {

// The profile of one participant.
class Profile final : public WireRecord {
public:
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    // These return a null pointer if there is no field of this name.
    std::shared_ptr<ProfileField> getFieldByName(const QString &name) const;
    std::shared_ptr<ProfileFieldValue> getValueByFieldName(const QString &name) const;

    // The values that a save sends: all that are marked as changed and that the participant can edit in the
    // form. If the server objected to any other value, the participant could not correct it.
    std::vector<std::shared_ptr<ProfileFieldValue>> changedValues() const;

    // Removes the server's objections to the last save. Forms do this before they check the new values.
    void cleanErrors();

    ObservableList<ProfileField> fields; // in the order in which forms show them
    ObservableList<ProfileFieldValue> values;

    // Whether the server has accepted a save.
    Field<bool> verified{this, "verified"};
    // The server's objections to the last save that concern no row of the form, each on a line of its own.
    Field<QString> globalError{this, "globalError"};
    // Whether a save waits for the server's result.
    Field<bool> dataSent{this, "dataSent"};
};

} // namespace palvant::personaldata
