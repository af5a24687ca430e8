#pragma once

#include "lib/records/Record.h"

#include <QMenu>

namespace palvant::desktop {

// How this participant wants to see the chats and, for moderators, how the room has them.
class ChatMenu final : public QMenu {
    Q_OBJECT

public:
    explicit ChatMenu(QWidget *parent);

private:
    using Choices = QList<std::pair<QString, QVariant>>;

    void build();
    // Several, of which the field holds one. It takes the chosen one, unless there is a function for that.
    QMenu *addChoices(const QString &label, const Choices &choices, FieldBase &field,
                      const std::function<void(const QVariant &)> &choose = {});
    static void fillUserChats(QMenu *menu);
};

} // namespace palvant::desktop
