#include "modules/permissions/model/RoleVO.h"

#include "platform/widgets/ForeignPicture.h"

namespace palvant::permissions {

// Twice the size that the sharpest screen needs.
static constexpr int largestIcon = 128;

PermissionPointer findPermission(const std::vector<PermissionPointer> &permissions, const QString &name) {
    const auto found =
        std::ranges::find_if(permissions, [&](const auto &one) { return one->name() == name; });
    return found == permissions.end() ? nullptr : *found;
}

PermissionPointer RoleVO::getPermissionByName(const QString &name) const {
    return findPermission(permissions, name);
}

const QPixmap &RoleVO::icon() const {
    if (m_drawn != ico()) {
        m_drawn = ico;
        m_icon = foreignPicture(ico->value_or(QByteArray()));
        if (std::max(m_icon.width(), m_icon.height()) > largestIcon)
            m_icon = m_icon.scaled(largestIcon, largestIcon, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    }
    return m_icon;
}

void RoleVO::update(const RoleVO &other) {
    id = other.id;
    caption = other.caption;
    ico = other.ico;
    for (const PermissionPointer &permission : other.permissions) {
        if (const PermissionPointer own = getPermissionByName(permission->name))
            own->update(*permission);
        else
            permissions.push_back(permission);
    }
}

std::shared_ptr<RoleVO> RoleVO::clone() const {
    auto copy = std::make_shared<RoleVO>();
    copy->id = id;
    copy->caption = caption;
    copy->ico = ico;
    for (const PermissionPointer &permission : permissions)
        copy->permissions.push_back(permission->clone());
    return copy;
}

} // namespace palvant::permissions
