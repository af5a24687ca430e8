#include "desktop/conference/TranslationMenu.h"

#include "desktop/conference/AddUserStream.h"
#include "desktop/userslist/UserEntries.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/AccessRules.h"

namespace palvant::desktop {

using conference::ConferenceSettings;
using permissions::allow;
using permissions::PermissionVO;

TranslationMenu::TranslationMenu(const conference::TranslationVO &stream, QWidget *parent) : QMenu(parent) {
    setAttribute(Qt::WA_DeleteOnClose);
    setAccessibleName(stream.name);
    if (!stream.userId->isEmpty()) {
        addUserEntries(this, stream.userId);
        addSeparator();
    }
    addChoice(stream);
}

void TranslationMenu::addChoice(const conference::TranslationVO &stream) {
    const std::shared_ptr<conference::TranslationVO> slot = stream.clone();
    if (ModelsFacade::getConferenceSettings().moderation() == ConferenceSettings::PREMODERATION)
        allow(addAction(text("conference", "chooseUser"), this, [slot] { AddUserStream::showFor(*slot); }),
              {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
    if (slot->userId->isEmpty())
        return;
    allow(addAction(text("conference", "removeUser"), this,
                    [slot] {
                        slot->userId = "";
                        PVAPI::updateTranslationWindow(*slot);
                    }),
          {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
}

} // namespace palvant::desktop
