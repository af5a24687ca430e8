#pragma once

#include "modules/permissions/model/PermissionVO.h"

#include <QPixmap>

namespace palvant::permissions {

using PermissionPointer = std::shared_ptr<PermissionVO>;

// A role that the server defines, and what it allows.
class RoleVO final : public PlainRecord<RoleVO> {
public:
    Field<QString> id{this, "id"};
    Field<QString> caption{this, "caption"};
    Field<std::optional<QByteArray>> ico{this, "ico"}; // a picture file; see icon()
    // Permissions are added and changed, but never removed.
    std::vector<PermissionPointer> permissions;
    auto fields() { return std::tie(id, caption, ico, permissions); }

    PermissionPointer getPermissionByName(const QString &name) const;
    // A null picture if the role has no icon, or if its file isn't safe to show.
    const QPixmap &icon() const;

    // Takes over what the server has sent. Permissions that are missing there stay as they are.
    void update(const RoleVO &other);
    // A copy for editing. Its permissions are copies, too.
    std::shared_ptr<RoleVO> clone() const;

    QString lineOfText() const override { return caption; }

private:
    mutable std::optional<QByteArray> m_drawn;
    mutable QPixmap m_icon;
};

// Returns a null pointer if there is no permission of this name.
PermissionPointer findPermission(const std::vector<PermissionPointer> &permissions, const QString &name);

} // namespace palvant::permissions
