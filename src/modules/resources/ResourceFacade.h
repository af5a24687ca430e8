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
// Those that a phone can show.
std::vector<std::shared_ptr<resources::ResourceVO>> resourceGetAvailableMobileResources();
void resourceClearResourcesList(); // here alone
resources::ResourceFiles &resourceGetFiles();

// What is sent shows when the server brings it.
void addLink(const QString &name, const QString &address, bool shared);
void updateResource(const resources::ResourceVO &resource);
void convertResource(const QString &id);
void deleteResource(const QString &id);
// Of the room, for everybody.
void setResorceParameter(const QString &name, const QString &value);

// Files go to the portal one after another.
void uploadResource(const std::shared_ptr<resources::UploadingResourceVO> &resource);
void resourceUploadedCanceled(const std::shared_ptr<resources::UploadingResourceVO> &resource);
// Into a file of this device.
void downloadResource(const resources::ResourceVO &resource, const QString &path);

} // namespace PVAPI

namespace ModelsFacade {

std::shared_ptr<resources::ResourceVO> getResourceById(const QString &id);
std::shared_ptr<resources::UploadingResourceVO> getUploadingResourceByUid(const QString &uid);
std::shared_ptr<resources::UploadingResourceVO> getUploadingResourceByKey(const QString &key);

} // namespace ModelsFacade

} // namespace palvant
