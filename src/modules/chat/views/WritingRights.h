#pragma once

#include <QObject>

#include <functional>

namespace palvant::chat {

class Chat;

// Whether the participant may write in this chat. A null pointer stands for a private chat that isn't open
// yet.
bool mayWriteIn(const Chat *chat);

// Calls the function now and after each change of a right or a role on which this depends, as long as the
// view exists.
void followWritingRights(QObject *view, const std::function<void()> &check);

} // namespace palvant::chat
