#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/fields/ProfileFieldValue.h"

namespace palvant::personaldata {

// What one participant tells of themselves.
class Profile final : public WireRecord {
public:
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    // The first one of that name; none when there is none.
    std::shared_ptr<ProfileField> getFieldByName(const QString &name) const;
    std::shared_ptr<ProfileFieldValue> getValueByFieldName(const QString &name) const;

    // What a save sends: all that the participant has changed, or would have had to. What they have no row
    // for is left out, since they could not put it right when the server objects.
    std::vector<std::shared_ptr<ProfileFieldValue>> changedValues() const;

    // Forgets what the server said of the last save. Forms do that first, before they check what to save.
    void cleanErrors();

    ObservableList<ProfileField> fields; // in the order of the forms
    ObservableList<ProfileFieldValue> values;

    // The server has accepted a save.
    Field<bool> verified{this, "verified"};
    // What it said of the last one about no row of the form, line by line.
    Field<QString> globalError{this, "globalError"};
    // A save is under way.
    Field<bool> dataSent{this, "dataSent"};
};

} // namespace palvant::personaldata
