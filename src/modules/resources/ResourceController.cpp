#include "modules/resources/ResourceController.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/log/Guard.h"
#include "lib/store/Cookies.h"
#include "lib/utils/URL.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/resources/events/UploadingResourceEvent.h"
#include "platform/device/FileDownload.h"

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
    files.enterRoom(model()->filesAddress + model()->roomName);
    for (const UploadPointer &resource : std::exchange(m_interrupted, {}))
        UploadingResourceEvent(UploadingResourceEvent::ERROR, resource).dispatch();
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
    m_changes.clear();
    for (const UploadPointer &resource : model()->uploadingResourceList) {
        resource->fileRef->cancel();
        if (!resource->converting)
            m_interrupted.push_back(resource);
    }
    model()->uploadingResourceList.clear();
    m_inFlight = nullptr;
    model()->isNowUploading = false;
}

// --- What the participant does

void ResourceController::changeResource(const QString &id, const SentChanges<ResourceVO>::Change &change) {
    const ResourcePointer resource = model()->getResourceById(id);
    if (!resource) // somebody has removed it meanwhile
        return;
    const int number = m_changes.sent(id, change);
    const ResourcePointer sent = resource->clone();
    m_changes.apply(id, *sent);
    sendChange("updateResource", {toArgument(*sent)}, resource,
               [this, number](bool) { m_changes.answered(number); });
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
    connect(file, &FileReference::progress, resource.get(),
            [resource = resource.get()](qint64 sent, qint64 total) { resource->converting = sent >= total; });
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
    m_inFlight = next;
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

// The portal answers "0" when it has accepted the file. The next upload waits until the server calls
// processResourceUpload. If the answer is empty, that call alone says how the upload has ended.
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
    if (resource)
        endUpload(resource, true);
    else
        log.error("Can't find uploading resource {0}", file->name());
}

void ResourceController::processResourceUpload(const QString &key, std::optional<bool> hasFailed) {
    const bool isInFlight = m_inFlight && m_inFlight->key == key;
    if (const UploadPointer resource = isInFlight ? m_inFlight : model()->getUploadingResourceByKey(key))
        endUpload(resource, hasFailed.value_or(false));
}

void ResourceController::resourceUploadedCanceled(const UploadPointer &resource) {
    resource->fileRef->cancel();
    endUpload(resource, false);
}

void ResourceController::endUpload(const UploadPointer &resource, bool hasFailed) {
    model()->removeUploadingResource(resource);
    if (hasFailed)
        UploadingResourceEvent(UploadingResourceEvent::ERROR, resource).dispatch();
    if (resource != m_inFlight)
        return;
    m_inFlight = nullptr;
    model()->isNowUploading = false;
    uploadNext();
}

// --- Downloads

void ResourceController::downloadResource(const ResourceVO &resource, const QString &path) {
    const auto encoded = [](const QString &value) { return QString(QUrl::toPercentEncoding(value)); };
    QString address = URL::toRequest(model()->portalAddress + resource.originalPath).toEncoded();
    address += "&userId=" + encoded(ModelsFacade::getOwnUserId()) + "&resourceId=" + encoded(resource.id) +
               "&scopeName=" + encoded(model()->roomName);
    log.info("Downloading resource with name: {0} with url: {1}", resource.name(), address);
    auto *download = new FileDownload(m_network, QUrl(address), path);
    connect(download, &FileDownload::finished, this,
            [this, name = resource.name(), id = resource.id()](const QString &error) {
                if (error.isEmpty())
                    return;
                log.error("Error while downloading resource with name: {0} and id: {1}. Error: {2}", name, id,
                          error);
                emit downloadFailed(name);
            });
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
