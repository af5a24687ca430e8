#include "modules/resources/ResourceFacade.h"

#include "modules/resources/ResourceModule.h"

namespace palvant {

using namespace resources;

static ResourceController &controller() {
    return *ResourceModule::getInstance().controller();
}

static ResourceModel &model() {
    return *ResourceModule::getInstance().model();
}

ResourcePointer PVAPI::resourceGetResourceById(const QString &id) {
    return model().getResourceById(id);
}

std::vector<ResourcePointer> PVAPI::resourceGetAvailableMobileResources() {
    return model().getAvailableMobileResources();
}

void PVAPI::resourceClearResourcesList() {
    model().clearLists();
}

resources::ResourceFiles &PVAPI::resourceGetFiles() {
    return controller().files;
}

void PVAPI::addLink(const QString &name, const QString &address, bool shared) {
    controller().addLink(name, address, shared);
}

void PVAPI::renameResource(const QString &id, const QString &name) {
    controller().changeResource(id, [name](ResourceVO &resource) { resource.name = name; });
}

void PVAPI::setResourceShared(const QString &id, bool isShared) {
    controller().changeResource(id, [isShared](ResourceVO &resource) { resource.isShared = isShared; });
}

void PVAPI::convertResource(const QString &id) {
    controller().convertResource(id);
}

void PVAPI::deleteResource(const QString &id) {
    controller().deleteResourceOnServer(id);
}

void PVAPI::setResorceParameter(const QString &name, const QString &value) {
    controller().setResorceParameter(name, value);
}

void PVAPI::uploadResource(const UploadPointer &resource) {
    controller().uploadResource(resource);
}

void PVAPI::resourceUploadedCanceled(const UploadPointer &resource) {
    controller().resourceUploadedCanceled(resource);
}

void PVAPI::downloadResource(const resources::ResourceVO &resource, const QString &path) {
    controller().downloadResource(resource, path);
}

ResourcePointer ModelsFacade::getResourceById(const QString &id) {
    return model().getResourceById(id);
}

UploadPointer ModelsFacade::getUploadingResourceByUid(const QString &uid) {
    return model().getUploadingResourceByUid(uid);
}

UploadPointer ModelsFacade::getUploadingResourceByKey(const QString &key) {
    return model().getUploadingResourceByKey(key);
}

} // namespace palvant
