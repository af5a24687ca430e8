#pragma once

#include "modules/personaldata/model/Profile.h"
#include "modules/personaldata/views/IFormItemView.h"

namespace palvant::personaldata {

class FormItemsFactory {
public:
    // The rows of a profile's form, in the order of its fields, for whoever puts them into a layout. Those
    // for the role are a RolesItem. A field without a value has no row. What can't be edited is plain text,
    // and an empty one is left out.
    static QList<IFormItemView *> getFormItems(const Profile &profile, bool editable = true);
};

} // namespace palvant::personaldata
