#include "modules/permissions/model/PermissionVO.h"

namespace palvant::permissions {

PermissionVO::PermissionVO(const QString &name, bool value, const QString &group) {
    this->name = name;
    this->value = value;
    this->group = group.isEmpty() ? "other_group" : group;
}

void PermissionVO::update(const PermissionVO &other) {
    name = other.name;
    value = other.value;
    group = other.group;
}

std::shared_ptr<PermissionVO> PermissionVO::clone() const {
    auto copy = std::make_shared<PermissionVO>();
    copy->update(*this);
    return copy;
}

void PermissionVO::write(ParamsReader &out) const {
    out.writeString(name);
    out.writeBoolean(value);
    out.writeString(group);
}

void PermissionVO::read(ParamsReader &in) {
    name = in.readString();
    value = in.readBoolean();
    group = in.readString();
}

} // namespace palvant::permissions
