#pragma once

#include "modules/resources/model/ResourceVO.h"

namespace palvant::resources {

// One of the room's files or links, for what names it by its id: the room may list it only later, or anew.
class ResourceWatch final : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    // An empty id stands for none.
    void watch(const QString &id);
    // None until the room lists it.
    const std::shared_ptr<ResourceVO> &resource() const { return m_resource; }

signals:
    // The resource is there, or something of it has changed.
    void changed();

private:
    void find();

    QString m_id;
    std::shared_ptr<ResourceVO> m_resource;
};

} // namespace palvant::resources
