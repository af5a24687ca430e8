#include "modules/resources/ResourceModel.h"

#include "modules/userslist/model/UserVO.h"

namespace palvant::resources {

namespace {

using ResourceList = ObservableList<ResourceVO>;

// Where a resource of that name belongs, which stands at an index or is to come behind the last one.
qsizetype placeOf(const ResourceList &list, const QString &name, qsizetype index) {
    const auto compare = [&](qsizetype other) {
        return QString::localeAwareCompare(list.at(other)->name, name);
    };
    while (index > 0 && compare(index - 1) > 0)
        --index;
    while (index + 1 < list.size() && compare(index + 1) < 0)
        ++index;
    return index;
}

void add(ResourceList &list, const ResourcePointer &resource) {
    list.insert(placeOf(list, resource->name, list.size()), resource);
}

} // namespace

ResourceModel::ResourceModel() {
    connect(&resourceList, &ObservableListBase::recordChanged, this, &ResourceModel::resourceChanged);
}

ResourcePointer ResourceModel::getResourceById(const QString &id) const {
    return resourceList.find([&](const ResourceVO &resource) { return resource.id == id; });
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
    const auto isNamed = [&](const ResourceVO &resource) { return ids.contains(resource.id); };
    sharedResourceList.removeIf(isNamed);
    resourceList.removeIf(isNamed);
}

void ResourceModel::updateResourceSender(const userslist::UserVO &user) {
    for (const ResourcePointer &resource : resourceList) {
        if (resource->userId == user.id)
            resource->userName = user.name;
    }
}

void ResourceModel::clearLists() {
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
