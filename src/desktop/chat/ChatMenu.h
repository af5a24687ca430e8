#pragma once

#include "lib/records/Record.h"

#include <QMenu>

namespace palvant::desktop {

// The settings for how this participant sees the chats. Moderators can also change the settings of the room
// here.
class ChatMenu final : public QMenu {
    Q_OBJECT

public:
    explicit ChatMenu(QWidget *parent);

private:
    using Choices = QList<std::pair<QString, QVariant>>;

    void build();
    // Adds a submenu with these choices. The value of the field is checked. A click writes the chosen value
    // into the field, or calls `choose` if it is given.
    QMenu *addChoices(const QString &label, const Choices &choices, FieldBase &field,
                      const std::function<void(const QVariant &)> &choose = {});
    static void fillUserChats(QMenu *menu);
};

} // namespace palvant::desktop
