#pragma once

#include "desktop/FormDialog.h"
#include "modules/chat/model/UserChat.h"

class QCheckBox;

namespace palvant {
class RoundedTextInput;
}

namespace palvant::desktop {

// Makes a chat for some roles, or changes one: who sees it, and who writes there.
class UserChatSettings final : public FormDialog {
    Q_OBJECT

public:
    // Without a chat, a new one.
    explicit UserChatSettings(const std::shared_ptr<chat::UserChat> &chat);

private:
    // A box for each role, by its id.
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
