#include "core/modules/ApplicationModulesConfig.h"

#include "core/Const.h"
#include "core/modules/ModulesNames.h"

namespace palvant {

const ModuleSettings *ApplicationModulesConfig::getConfigByView(const QString &view) {
    static const ModuleSettings authorization{ModulesNames::AUTORIZATION, "lock"};
    static const QHash<QString, ModuleSettings> settings{
        {Const::AUTHORIZATION_VIEW, authorization},
        {Const::RECOVERY_VIEW, authorization},
        {Const::PERSONAL_DATA_VIEW, {ModulesNames::PERSONAL_DATA, "default_avatar"}},
        {Const::CONFERENCE_VIEW, {ModulesNames::CONFERENCE, "conference"}},
        {Const::CHAT_VIEW, {ModulesNames::CHAT, "chat"}},
        {Const::USERS_LIST_VIEW, {ModulesNames::USERSLIST, "people"}},
        {Const::SHARE_WINDOW, {ModulesNames::SHARE, "share"}},
        {Const::POLL_VIEW, {ModulesNames::POLLS, "question"}},
    };
    const auto found = settings.constFind(view);
    return found == settings.cend() ? nullptr : &*found;
}

} // namespace palvant
