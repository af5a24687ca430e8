#pragma once

#include "core/modules/BasicController.h"
#include "core/modules/SentChanges.h"
#include "modules/resources/ResourceFiles.h"
#include "modules/resources/ResourceModel.h"

namespace palvant::resources {

// Sends what the participant does with the room's files, and applies what the server says. Sending changes
// nothing in the model. Files are uploaded to the portal one after another.
class ResourceController final : public Controller<ResourceModel> {
    Q_OBJECT

public:
    ResourceController();

    void getData() override;
    // Cancels the uploads, since the files were meant for this room.
    void leaveRoom() override;

    ResourceFiles files;

    void changeResource(const QString &id, const SentChanges<ResourceVO>::Change &change);
    void deleteResourceOnServer(const QString &id) { remoteCall("deleteResource", {id}); }
    void convertResource(const QString &id) { remoteCall("convertResource", {id}); }
    void addLink(const QString &name, const QString &address, bool shared);
    void setResorceParameter(const QString &name, const QString &value);

    void uploadResource(const UploadPointer &resource);
    void resourceUploadedCanceled(const UploadPointer &resource);

    // Saves the original file of this resource at the path.
    void downloadResource(const ResourceVO &resource, const QString &path);

signals:
    // No part of the file is left on the disk.
    void downloadFailed(const QString &name);

private:
    void uploadNext();
    void uploadAnswered(const FileReference *file, const QString &answer);
    void uploadFailed(const FileReference *file, const QString &reason);
    void endUpload(const UploadPointer &resource, bool hasFailed);

    // The server calls these functions.
    void addResources(const QVariantList &resources);
    void updateResource(const QVariantList &resource);
    void deleteResource(const QString &id) { model()->deleteResources({id}); }
    void processResourceUpload(const QString &key, std::optional<bool> hasFailed);
    void changeSettingsParameter(const QString &name, const QString &value);

    SentChanges<ResourceVO> m_changes;
    QNetworkAccessManager m_network;
    // The file that is being uploaded, or that the server is still processing. The other uploads wait until
    // the server is done with it.
    UploadPointer m_inFlight;
    // The uploads that ended when the participant left, perhaps since the line was lost. The next room tells
    // of them, since all message boxes close between two rooms.
    std::vector<UploadPointer> m_interrupted;
};

} // namespace palvant::resources
