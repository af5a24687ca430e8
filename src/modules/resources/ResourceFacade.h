#pragma once

#include <QString>

#include <memory>
#include <vector>

namespace palvant {

namespace resources {
class ResourceFiles;
class ResourceVO;
class UploadingResourceVO;
} // namespace resources

namespace PVAPI {

std::shared_ptr<resources::ResourceVO> resourceGetResourceById(const QString &id);
// The resources that a phone can show.
std::vector<std::shared_ptr<resources::ResourceVO>> resourceGetAvailableMobileResources();
void resourceClearResourcesList(); // only in this client
resources::ResourceFiles &resourceGetFiles();

// These five only send to the server; the views change when the server answers.
void addLink(const QString &name, const QString &address, bool shared);
void renameResource(const QString &id, const QString &name);
void setResourceShared(const QString &id, bool isShared);
void convertResource(const QString &id);
void deleteResource(const QString &id);
// Changes a setting of the room, which holds for everybody.
void setResorceParameter(const QString &name, const QString &value);

// Files are uploaded one after another.
void uploadResource(const std::shared_ptr<resources::UploadingResourceVO> &resource);
void resourceUploadedCanceled(const std::shared_ptr<resources::UploadingResourceVO> &resource);
// Saves the original file of this resource at the path.
void downloadResource(const resources::ResourceVO &resource, const QString &path);

} // namespace PVAPI

namespace ModelsFacade {

std::shared_ptr<resources::ResourceVO> getResourceById(const QString &id);
std::shared_ptr<resources::UploadingResourceVO> getUploadingResourceByUid(const QString &uid);
std::shared_ptr<resources::UploadingResourceVO> getUploadingResourceByKey(const QString &key);

} // namespace ModelsFacade

} // namespace palvant
