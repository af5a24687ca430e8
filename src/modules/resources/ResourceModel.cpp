#include "modules/resources/ResourceModel.h"

namespace palvant::resources {

namespace {

using ResourceList = ObservableList<ResourceVO>;

// Returns the place for a resource of this name in the sorted list. If the resource is in the list already,
// `own` is its present place.
qsizetype placeOf(const ResourceList &list, const QString &name, std::optional<qsizetype> own = {}) {
    qsizetype first = 0;
    for (qsizetype last = list.size() - own.has_value(); first < last;) {
        const qsizetype middle = (first + last) / 2;
        const qsizetype index = own && middle >= *own ? middle + 1 : middle;
        if (QString::localeAwareCompare(list.at(index)->name, name) > 0)
            last = middle;
        else
            first = middle + 1;
    }
    return first;
}

void add(ResourceList &list, const ResourcePointer &resource) {
    list.insert(placeOf(list, resource->name), resource);
}

} // namespace

ResourceModel::ResourceModel() {
    connect(&resourceList, &ObservableListBase::recordChanged, this, &ResourceModel::resourceChanged);
}

ResourcePointer ResourceModel::getResourceById(const QString &id) const {
    return m_byId.value(id);
}

std::vector<ResourcePointer> ResourceModel::getAvailableMobileResources() const {
    std::vector<ResourcePointer> converted;
    std::ranges::copy_if(resourceList, std::back_inserter(converted), [](const ResourcePointer &resource) {
        return resource->convertStatus == ResourceVO::FILE_CONVERTED;
    });
    return converted;
}

void ResourceModel::addResources(const std::vector<ResourcePointer> &resources) {
    initializeComplete();
    for (const ResourcePointer &resource : resources) {
        if (const ResourcePointer held = getResourceById(resource->id)) {
            held->update(*resource);
            continue;
        }
        m_byId.insert(resource->id, resource);
        add(resourceList, resource);
        if (resource->isShared)
            add(sharedResourceList, resource);
    }
}

void ResourceModel::resourceChanged(Record *record, const QString &field) {
    const ResourcePointer resource = resourceList.at(resourceList.indexOf(record));
    if (field == "isShared") {
        if (resource->isShared)
            add(sharedResourceList, resource);
        else
            sharedResourceList.remove(resource);
    } else if (field == "name") {
        for (ResourceList *list : {&resourceList, &sharedResourceList}) {
            const qsizetype index = list->indexOf(record);
            if (index >= 0)
                list->move(index, placeOf(*list, resource->name, index));
        }
    }
}

void ResourceModel::deleteResources(const QStringList &ids) {
    for (const QString &id : ids) {
        if (const ResourcePointer resource = m_byId.take(id)) {
            sharedResourceList.remove(resource);
            resourceList.remove(resource);
        }
    }
}

void ResourceModel::updateResourceSender(const QHash<QString, QString> &names) {
    for (const ResourcePointer &resource : resourceList) {
        if (const auto name = names.constFind(resource->userId); name != names.cend())
            resource->userName = *name;
    }
}

void ResourceModel::clearLists() {
    m_byId.clear();
    sharedResourceList.clear();
    resourceList.clear();
}

UploadPointer ResourceModel::getUploadingResourceByUid(const QString &uid) const {
    return uploadingResourceList.find([&](const UploadingResourceVO &one) { return one.uid == uid; });
}

UploadPointer ResourceModel::getUploadingResourceByKey(const QString &key) const {
    return uploadingResourceList.find([&](const UploadingResourceVO &one) { return one.key == key; });
}

UploadPointer ResourceModel::getUploadingResourceByFileRef(const FileReference *file) const {
    return uploadingResourceList.find(
        [&](const UploadingResourceVO &one) { return one.fileRef.get() == file; });
}

void ResourceModel::setSettings(const QString &name, const QString &value) {
    if (name == ALLOW_UPLOAD)
        allowUpload = value == "true";
}

void ResourceModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    filesAddress = param("filesAddress");
    portalAddress = param("portalAddress");
    roomName = param("roomName");
}

void ResourceModel::clearModel() {
    BasicModel::clearModel();
    clearLists();
    allowUpload = false;
    fileLimitations = nullptr;
}

} // namespace palvant::resources
