#include "modules/resources/ResourceController.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/log/Guard.h"
#include "lib/store/Cookies.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/resources/events/UploadingResourceEvent.h"

namespace palvant::resources {

ResourceController::ResourceController()
    : Controller(ModulesNames::RESOURCES, "org.zelvora.palvant.modules.files.ResourceController",
                 std::make_shared<ResourceModel>()) {
    callback("addResources", &ResourceController::addResources);
    callback("updateResource", &ResourceController::updateResource);
    callback("deleteResource", &ResourceController::deleteResource);
    callback("processResourceUpload", &ResourceController::processResourceUpload);
    callback("changeSettingsParameter", &ResourceController::changeSettingsParameter);
}

void ResourceController::getData() {
    requestRecords("getResourcesList", {}, [this](ParamsReader &in) { addResources(in.paramsList()); });
    if (!PlayerType::isOnline())
        return;
    requestRecords("getResourceFileLimitations", {}, [this](ParamsReader &in) {
        model()->fileLimitations = in.readObject<ResourceFileLimitations>();
    });
    remoteCall("getSettingsParameter", {ResourceModel::ALLOW_UPLOAD}, [this](const QVariant &value) {
        changeSettingsParameter(ResourceModel::ALLOW_UPLOAD, value.toString());
    });
}

void ResourceController::leaveRoom() {
    Controller::leaveRoom();
    for (const UploadPointer &resource : model()->uploadingResourceList)
        resource->fileRef->cancel();
    model()->uploadingResourceList.clear();
    model()->isNowUploading = false;
}

// --- What the participant does

void ResourceController::updateResourceOnServer(const ResourceVO &resource) {
    remoteCall("updateResource", {toArgument(resource)});
}

void ResourceController::addLink(const QString &name, const QString &address, bool shared) {
    remoteCall("addLinkResource", {name, address.trimmed(), shared});
}

void ResourceController::setResorceParameter(const QString &name, const QString &value) {
    remoteCall("setSettingsParameter", {name, value});
}

// --- Uploads

void ResourceController::uploadResource(const UploadPointer &resource) {
    const FileReference *file = resource->fileRef.get();
    connect(file, &FileReference::answered, this, [this, file](const QString &answer) {
        guarded(u"uploadAnswered", [&] { uploadAnswered(file, answer); });
    });
    connect(file, &FileReference::failed, this, [this, file](const QString &reason) {
        guarded(u"uploadFailed", [&] { uploadFailed(file, reason); });
    });
    resource->totalBytes = resource->fileRef->size();
    Cookies::i().setCookies(Const::ROOM_COOKIES, "resourcesPanelOpened", true);
    model()->uploadingResourceList.append(resource);
    uploadNext();
}

void ResourceController::uploadNext() {
    const UploadPointer next = model()->getNexUploadingResource();
    if (model()->isNowUploading || !next)
        return;
    model()->isNowUploading = true;
    const auto textOf = [](bool flag) { return QString(flag ? "true" : "false"); };
    const QMap<QString, QString> form{
        {"name", next->name},
        {"fileName", next->fileRef->name()},
        {"resourcetype", ""},
        {"key", next->key},
        {"scopeName", model()->roomName},
        {"userId", ModelsFacade::getOwnUserId()},
        {"autoConvert", textOf(next->autoConvert)},
        {"shared", textOf(next->shared)},
        {"doaction", "UploadResource"},
    };
    const QUrl address(model()->portalAddress + "Do");
    QStringList logged;
    for (const auto &[name, value] : form.asKeyValueRange())
        logged << name + '=' + QUrl::toPercentEncoding(value);
    log.info("Upload resource: URL: {0}, VARS: {1}", address.toString(), logged.join('&'));
    next->fileRef->upload(m_network, address, form);
}

// The portal takes a file with "0", and the server tells when it has seen to it. Without an answer, that
// alone counts.
void ResourceController::uploadAnswered(const FileReference *file, const QString &answer) {
    if (answer.isEmpty())
        return;
    log.info("Resource uploading complete. Data: {0}", answer);
    const UploadPointer resource = model()->getUploadingResourceByFileRef(file);
    if (resource && answer == "0")
        model()->removeUploadingResource(resource);
    else if (resource)
        endUpload(resource, true);
}

void ResourceController::uploadFailed(const FileReference *file, const QString &reason) {
    log.error("Resource uploading IO Error: {0}", reason);
    const UploadPointer resource = model()->getUploadingResourceByFileRef(file);
    if (!resource)
        log.error("Can't find uploading resource {0}", file->name());
    endUpload(resource, true);
}

void ResourceController::processResourceUpload(const QString &key, std::optional<bool> hasFailed) {
    endUpload(model()->getUploadingResourceByKey(key), hasFailed.value_or(false));
}

void ResourceController::resourceUploadedCanceled(const UploadPointer &resource) {
    resource->fileRef->cancel();
    endUpload(resource, false);
}

void ResourceController::endUpload(const UploadPointer &resource, bool hasFailed) {
    model()->removeUploadingResource(resource);
    if (resource && hasFailed)
        UploadingResourceEvent(UploadingResourceEvent::ERROR, resource).dispatch();
    model()->isNowUploading = false;
    uploadNext();
}

// --- What the server says

void ResourceController::addResources(const QVariantList &resources) {
    model()->addResources(ParamsReader(resources).readIdentified(&ResourceVO::id));
}

void ResourceController::updateResource(const QVariantList &values) {
    const ResourcePointer resource = ParamsReader(values).readObject<ResourceVO>();
    if (const ResourcePointer held = model()->getResourceById(resource->id))
        held->update(*resource);
}

void ResourceController::changeSettingsParameter(const QString &name, const QString &value) {
    model()->setSettings(name, value);
}

} // namespace palvant::resources
