#pragma once

#include "lib/records/Record.h"

namespace palvant::chat {

// The readers of a text: those of a chat, or one participant whose private chat isn't open yet. If both ids
// are empty, everybody in the room.
class WhomVO final : public Record {
public:
    explicit WhomVO(const QString &label = {}, const QString &userId = {}, const QString &chatId = {})
        : label(this, "label", label), userId(this, "userId", userId), chatId(this, "chatId", chatId) {}

    Field<QString> label;
    Field<QString> userId;
    Field<QString> chatId;

    QString lineOfText() const override { return label; }
};

} // namespace palvant::chat
