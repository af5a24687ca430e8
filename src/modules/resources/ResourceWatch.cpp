#include "modules/resources/ResourceWatch.h"

#include "modules/resources/ResourceModule.h"

namespace palvant::resources {

void ResourceWatch::watch(const QString &id) {
    if (m_resource)
        m_resource->disconnect(this);
    const auto &listed = ResourceModule::getInstance().model()->resourceList;
    listed.disconnect(this);
    m_resource = nullptr;
    m_id = id;
    if (id.isEmpty())
        return;
    connect(&listed, &ObservableListBase::listChanged, this, &ResourceWatch::find);
    find();
}

void ResourceWatch::find() {
    const auto listed = ResourceModule::getInstance().model()->getResourceById(m_id);
    if (!listed || listed == m_resource)
        return;
    if (m_resource)
        m_resource->disconnect(this);
    m_resource = listed;
    connect(m_resource.get(), &Record::fieldChanged, this, &ResourceWatch::changed);
    emit changed();
}

} // namespace palvant::resources
