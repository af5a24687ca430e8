#pragma once

#include "core/modules/BasicModel.h"
#include "lib/records/ObservableList.h"
#include "modules/resources/model/ResourceFileLimitations.h"
#include "modules/resources/model/ResourceVO.h"
#include "modules/resources/model/UploadingResourceVO.h"

namespace palvant::userslist {
class UserVO;
}

namespace palvant::resources {

using ResourcePointer = std::shared_ptr<ResourceVO>;
using UploadPointer = std::shared_ptr<UploadingResourceVO>;

// The room's files and links, and the files that this participant uploads. A change to a resource that isn't
// in the lists is ignored.
class ResourceModel final : public BasicModel {
public:
    // The name of a setting of the room: whether participants who don't administrate the files may add some.
    static inline const QString ALLOW_UPLOAD = "allowUpload";

    ResourceModel();

    // Both lists are sorted by name; the second one holds only the shared resources. When a resource changes,
    // its record is updated, not replaced. Only this model adds and removes records.
    ObservableList<ResourceVO> resourceList;
    ObservableList<ResourceVO> sharedResourceList;

    // The first file is being uploaded, the others wait.
    ObservableList<UploadingResourceVO> uploadingResourceList;
    Field<bool> isNowUploading{this, "isNowUploading"};

    Field<bool> allowUpload{this, "allowUpload"};
    // A null pointer until the server has sent the limits.
    Field<std::shared_ptr<ResourceFileLimitations>> fileLimitations{this, "fileLimitations"};

    // Start parameters: the address of the converted files, the address of the portal for uploads and
    // downloads, and the name of the room.
    Field<QString> filesAddress{this, "filesAddress"};
    Field<QString> portalAddress{this, "portalAddress"};
    Field<QString> roomName{this, "roomName"};

    ResourcePointer getResourceById(const QString &id) const;
    // The resources that a phone can show.
    std::vector<ResourcePointer> getAvailableMobileResources() const;

    // The first call also completes the module's first data.
    void addResources(const std::vector<ResourcePointer> &resources);
    void deleteResources(const QStringList &ids);
    // Writes the names into the resources of these participants. The keys are their ids.
    void updateResourceSender(const QHash<QString, QString> &names);
    void clearLists();

    UploadPointer getUploadingResourceByUid(const QString &uid) const;
    UploadPointer getUploadingResourceByKey(const QString &key) const;
    UploadPointer getUploadingResourceByFileRef(const FileReference *file) const;
    UploadPointer getNexUploadingResource() const { return uploadingResourceList.first(); }
    void removeUploadingResource(const UploadPointer &resource) { uploadingResourceList.remove(resource); }

    void setSettings(const QString &name, const QString &value);
    void setParams(const QVariantMap &params) override;
    void clearModel() override;

private:
    void resourceChanged(Record *record, const QString &field);

    QHash<QString, ResourcePointer> m_byId;
};

} // namespace palvant::resources
