#pragma once

#include "modules/resources/model/ResourceVO.h"

namespace palvant::resources {

// Follows one file or link of the room by its id. The id can be known before the resource is in the room's
// list. If the resource is listed again with a new record, the new record is followed.
class ResourceWatch final : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    // With an empty id, nothing is followed.
    void watch(const QString &id);
    // A null pointer until the resource is in the room's list.
    const std::shared_ptr<ResourceVO> &resource() const { return m_resource; }

signals:
    // The resource has come into the list, or one of its fields has changed.
    void changed();

private:
    void find();

    QString m_id;
    std::shared_ptr<ResourceVO> m_resource;
};

} // namespace palvant::resources
