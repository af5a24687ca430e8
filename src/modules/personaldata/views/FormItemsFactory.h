#pragma once

#include "modules/personaldata/model/Profile.h"
#include "modules/personaldata/views/IFormItemView.h"

namespace palvant::personaldata {

class FormItemsFactory {
public:
    // The rows of a profile's form, in the order of its fields. The caller puts them into a layout. The row
    // for the role is a RolesItem. A field without a value has no row. If the form isn't editable, texts are
    // labels, and empty texts have no row.
    static QList<IFormItemView *> getFormItems(const Profile &profile, bool editable = true);
};

} // namespace palvant::personaldata
