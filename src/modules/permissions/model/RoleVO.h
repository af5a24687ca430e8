#pragma once

#include "modules/permissions/model/PermissionVO.h"

#include <QPixmap>

namespace palvant::permissions {

using PermissionPointer = std::shared_ptr<PermissionVO>;

// A role that the server defines, with what it allows.
class RoleVO final : public PlainRecord<RoleVO> {
public:
    Field<QString> id{this, "id"};
    Field<QString> caption{this, "caption"};
    Field<std::optional<QByteArray>> ico{this, "ico"}; // a picture file; see icon()
    // Only ever grows.
    std::vector<PermissionPointer> permissions;
    auto fields() { return std::tie(id, caption, ico, permissions); }

    PermissionPointer getPermissionByName(const QString &name) const;
    // Null when the role has no icon, or a file that isn't safe to show.
    const QPixmap &icon() const;

    // Merges what the server sends anew: permissions that it leaves out stay as they are.
    void update(const RoleVO &other);
    // For editing: its permissions are copies too.
    std::shared_ptr<RoleVO> clone() const;

    QString lineOfText() const override { return caption; }

private:
    mutable std::optional<QByteArray> m_drawn;
    mutable QPixmap m_icon;
};

// The first one of that name; none otherwise.
PermissionPointer findPermission(const std::vector<PermissionPointer> &permissions, const QString &name);

} // namespace palvant::permissions
