#include "modules/permissions/model/PermissionVO.h"

namespace palvant::permissions {

PermissionVO::PermissionVO(const QString &name, bool value, const QString &group) {
    this->name = name;
    this->value = value;
    this->group = group.isEmpty() ? "other_group" : group;
}

} // namespace palvant::permissions
