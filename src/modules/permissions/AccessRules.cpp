#include "modules/permissions/AccessRules.h"

#include "core/access/AccessService.h"
#include "modules/permissions/PermissionsFacade.h"

namespace palvant::permissions {

void allow(const QString &viewClass, const QString &id, const QStringList &rights, const QStringList &fields,
           ExtendedAccessStrategy::Operation operation) {
    std::vector<ParametersObject> objects;
    for (const QString &name : rights)
        objects.emplace_back(ModelsFacade::getOwnPermissionByName(name));
    AccessService::addStrategy(viewClass, id, new ExtendedAccessStrategy(objects, operation, fields));
}

} // namespace palvant::permissions
