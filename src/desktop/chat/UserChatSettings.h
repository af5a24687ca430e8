#pragma once

#include "desktop/FormDialog.h"
#include "modules/chat/model/UserChat.h"

class QCheckBox;

namespace palvant {
class RoundedTextInput;
}

namespace palvant::desktop {

// The dialog in which a moderator creates or changes a chat for some roles: who can see it, and who can write
// in it.
class UserChatSettings final : public FormDialog {
    Q_OBJECT

public:
    // A null pointer means: create a new chat.
    explicit UserChatSettings(const std::shared_ptr<chat::UserChat> &chat);

private:
    // The id of each role, with its check box.
    using Boxes = QList<std::pair<QString, QCheckBox *>>;
    static Boxes addRoles(QBoxLayout *column, const QString &title, const QStringList &checked);
    static QStringList checked(const Boxes &boxes);

    void confirm() override;

    chat::UserChat m_chat; // a copy
    const bool m_isNew;
    RoundedTextInput *const chatName;
    Boxes m_viewRoles;
    Boxes m_writeRoles;
};

} // namespace palvant::desktop
