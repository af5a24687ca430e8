#include "desktop/chat/UserChatSettings.h"

#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QCheckBox>

namespace palvant::desktop {

using chat::UserChat;

UserChatSettings::UserChatSettings(const std::shared_ptr<UserChat> &chat)
    : FormDialog("chat", chat ? "titleEditChat" : "titleAddChat", "btnSave"), m_isNew(!chat),
      chatName(new RoundedTextInput) {
    if (chat) {
        m_chat.update(*chat);
    } else {
        m_chat.viewRoles = PVAPI::getRolesId() << UserChat::INDIVIDUAL_ROLE;
        m_chat.writeRoles = m_chat.viewRoles;
    }
    chatName->setText(m_chat.name);

    add("labelChatName", chatName);
    auto *lists = new QWidget;
    auto *roles = new QHBoxLayout(lists);
    roles->setContentsMargins(0, 0, 0, 0);
    roles->setSpacing(dp(theme::margin));
    const auto addColumn = [roles] {
        auto *one = new QVBoxLayout;
        one->setSpacing(dp(theme::gapSmall));
        roles->addLayout(one, 1);
        return one;
    };
    m_viewRoles = addRoles(addColumn(), "labelViewRoles", m_chat.viewRoles);
    m_writeRoles = addRoles(addColumn(), "labelWriteRoles", m_chat.writeRoles);
    add(lists);
    connect(this, &PopUp::opened, chatName, [this] { chatName->invite(); });
}

UserChatSettings::Boxes UserChatSettings::addRoles(QBoxLayout *column, const QString &title,
                                                   const QStringList &checked) {
    auto *heading = new Label("strong");
    column->addWidget(heading);
    Boxes boxes;
    const auto add = [&](const QString &id, const QString &caption) {
        auto *box = new QCheckBox(QString(caption).replace('&', "&&"));
        box->setChecked(checked.contains(id));
        column->addWidget(box);
        boxes.append({id, box});
    };
    for (const auto &role : PVAPI::getRoles())
        add(role->id, role->caption);
    add(UserChat::INDIVIDUAL_ROLE, {});
    column->addStretch();
    inEachLanguage(heading, [=] {
        heading->setText(text("chat", title));
        boxes.last().second->setText(text("permissions", "individual_role"));
        for (const auto &[id, box] : boxes)
            box->setAccessibleDescription(heading->text());
    });
    return boxes;
}

QStringList UserChatSettings::checked(const Boxes &boxes) {
    QStringList ids;
    for (const auto &[id, box] : boxes) {
        if (box->isChecked())
            ids << id;
    }
    return ids;
}

void UserChatSettings::confirm() {
    m_chat.name = chatName->text();
    m_chat.viewRoles = checked(m_viewRoles);
    m_chat.writeRoles = checked(m_writeRoles);
    if (m_isNew)
        PVAPI::chatCreateUserChat(m_chat);
    else
        PVAPI::chatEditUserChat(m_chat);
}

} // namespace palvant::desktop
