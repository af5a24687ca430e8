#pragma once

#include "modules/chat/ChatModel.h"

#include <QMenu>

namespace palvant::desktop {

// The menu of a message: what the participant can do with the message and its author. The message itself
// changes when the server sends the change back.
class MessageMenu final : public QMenu {
    Q_OBJECT

public:
    MessageMenu(const chat::MessagePointer &message, QWidget *parent);

private:
    void addChanges();
    void addPalette(const QString &label, Field<QRgb> chat::MessageVO::*color);
    // Lets the function change a copy of the message, and sends the copy.
    void change(const std::function<void(chat::MessageVO &)> &apply);
    void askToDelete();

    const chat::MessagePointer m_message;
};

} // namespace palvant::desktop
