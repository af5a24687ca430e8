#include "modules/resources/ResourceModule.h"

#include "core/access/AccessService.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"

namespace palvant::resources {

using permissions::allow;
using permissions::PermissionVO;

void ResourceModule::viewsRegister() {
    for (const char *list : {"allResourceView", "allResourceBlockView"})
        allow("AllResourcesView", list, {PermissionVO::RESOURECES_ADMINISTRATION});
    allow("VGroup", "allowUploadGroup", {PermissionVO::RESOURECES_ADMINISTRATION});
    allow("SharedResourcesView", {}, {PermissionVO::RESOURECES_ADMINISTRATION}, {"allowUploadPermission"});
    allow("ButtonWithIcon", "resourceDownloadButton", {PermissionVO::RESOURECES_DOWNLOAD});
    allow("ResourseItemMenu", {}, {PermissionVO::RESOURECES_DOWNLOAD}, {"downloadable"});
    for (const char *view :
         {"ResourseItemMenu", "SharedResourcesBlockItemRendererView", "AllResourcesBlockItemRendererView"})
        allow(view, {}, {PermissionVO::SHARE_CONTENT_SHARING}, {"canOpenFiles"});

    // The room's setting counts like a right.
    const auto allowAny = [this](const QString &viewClass, const QStringList &rights) {
        std::vector<ParametersObject> objects{{model(), {ResourceModel::ALLOW_UPLOAD}}};
        for (const QString &name : rights)
            objects.emplace_back(ModelsFacade::getOwnPermissionByName(name));
        AccessService::addStrategy(viewClass,
                                   new ExtendedAccessStrategy(objects, ExtendedAccessStrategy::DISJUNCTION));
    };
    allowAny("AddFileMenuItem", {PermissionVO::RESOURECES_ADMINISTRATION});
    allowAny("ActionListButton",
             {PermissionVO::RESOURECES_ADMINISTRATION, PermissionVO::CONFERENCE_CAMERA_PUBLISH,
              PermissionVO::CONFERENCE_MICROPHONE_PUBLISH, PermissionVO::ROOM_ADMINISTRATION});
}

} // namespace palvant::resources
