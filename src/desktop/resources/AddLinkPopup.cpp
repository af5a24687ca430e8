#include "desktop/resources/AddLinkPopup.h"

#include "lib/utils/URL.h"
#include "modules/resources/ResourceFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/RoundedTextInput.h"

namespace palvant::desktop {

AddLinkPopup::AddLinkPopup(bool shared)
    : FormDialog("resources", "titleAddLink", "btnAdd"), m_shared(shared), link(new RoundedTextInput),
      userLinkName(new RoundedTextInput) {
    add("labelAddress", link);
    add("labelLinkName", userLinkName);

    // The name is the same as the address until the participant types another name.
    connect(link, &QLineEdit::textChanged, this, [this](const QString &address) {
        if (!m_hasOwnName)
            userLinkName->setText(address);
    });
    connect(userLinkName, &QLineEdit::textEdited, this,
            [this](const QString &name) { m_hasOwnName = !name.isEmpty(); });
    const auto check = [this] {
        okButton->setEnabled(!link->text().trimmed().isEmpty() && !userLinkName->text().isEmpty());
    };
    connect(link, &QLineEdit::textChanged, okButton, check);
    connect(userLinkName, &QLineEdit::textChanged, okButton, check);
    check();
    connect(this, &PopUp::opened, link, [this] { link->invite(); });
}

void AddLinkPopup::confirm() {
    const QString address = link->text().trimmed();
    PVAPI::addLink(userLinkName->text(), URL(address).protocol().isEmpty() ? "http://" + address : address,
                   m_shared);
}

} // namespace palvant::desktop
