#pragma once

#include "modules/chat/ChatModel.h"

#include <QMenu>

namespace palvant::desktop {

// What can be done with a message and with its author. The message changes when the server says so.
class MessageMenu final : public QMenu {
    Q_OBJECT

public:
    MessageMenu(const chat::MessagePointer &message, QWidget *parent);

private:
    void addChanges();
    void addPalette(const QString &label, Field<QRgb> chat::MessageVO::*color);
    // Of a copy.
    void change(const std::function<void(chat::MessageVO &)> &apply);
    void askToDelete();

    const chat::MessagePointer m_message;
};

} // namespace palvant::desktop
