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

// The room's files and links, and the files on their way there. Changes to unknown ones are
// ignored.
class ResourceModel final : public BasicModel {
public:
    // The room's setting: those who don't administrate the files may add some.
    static inline const QString ALLOW_UPLOAD = "allowUpload";

    ResourceModel();

    // Both by name; the second one holds those that are shared. A resource keeps its record. Only this model
    // changes which records are in them.
    ObservableList<ResourceVO> resourceList;
    ObservableList<ResourceVO> sharedResourceList;

    // The first one is being sent, the others wait.
    ObservableList<UploadingResourceVO> uploadingResourceList;
    Field<bool> isNowUploading{this, "isNowUploading"};

    Field<bool> allowUpload{this, "allowUpload"};
    // None until the server has told them.
    Field<std::shared_ptr<ResourceFileLimitations>> fileLimitations{this, "fileLimitations"};

    // Start parameters: where converted files are, where the others go and come from, and for which room.
    Field<QString> filesAddress{this, "filesAddress"};
    Field<QString> portalAddress{this, "portalAddress"};
    Field<QString> roomName{this, "roomName"};

    ResourcePointer getResourceById(const QString &id) const;
    // A phone can show them.
    std::vector<ResourcePointer> getAvailableMobileResources() const;

    // The first call completes the first data.
    void addResources(const std::vector<ResourcePointer> &resources);
    void deleteResources(const QStringList &ids);
    // Theirs take the names that these participants have now.
    void updateResourceSender(const std::vector<std::shared_ptr<userslist::UserVO>> &users);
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
