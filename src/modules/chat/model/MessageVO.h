#pragma once

#include "lib/records/ParamsReader.h"
#include "lib/texts/TextFlow.h"

namespace palvant::chat {

// One message of a chat.
class MessageVO final : public WireRecord {
public:
    static constexpr QRgb DEFAULT_FONT_COLOR = 0x4C4C4C;
    static constexpr QRgb DEFAULT_BACKGROUND_COLOR = 0xFFFFFF;
    static constexpr QRgb DISABLED_FONT_COLOR = 0x999999;
    static constexpr QRgb DISABLED_BACKGROUND_COLOR = 0xFFFFFF;

    Field<QString> messageId{this, "messageId"};
    Field<bool> hidden{this, "hidden"}; // by a moderator
    Field<QString> chatId{this, "chatId"};
    Field<QString> message{this, "message"};
    Field<QRgb> fontColor{this, "fontColor", DEFAULT_FONT_COLOR}; // only the low 24 bits are shown
    Field<QRgb> backgroundColor{this, "backgroundColor", DEFAULT_BACKGROUND_COLOR};
    Field<QString> serverTime{this, "serverTime", "0"}; // milliseconds since 1970
    Field<QString> userId{this, "userId"};
    Field<QString> userName{this, "userName", {}, Announce::Changes, trimmed};

    // The message is new, and the participant has not been told of it yet. This isn't sent to the server.
    bool novel = false;

    // The colours in which the message is shown.
    QRgb color() const { return hidden ? DISABLED_FONT_COLOR : fontColor(); }
    QRgb background() const { return hidden ? DISABLED_BACKGROUND_COLOR : backgroundColor(); }
    QDateTime localtime() const;

    // The time, the sender's name, and the text with its links and emoticons, as far as it is shown.
    TextFlow composeMessage(bool showTime, bool showSmiles) const;

    // Copies all fields that are sent to the server, except the id.
    void update(const MessageVO &other);
    // Returns a copy to change and send. The message itself changes when the server sends the change back.
    std::shared_ptr<MessageVO> clone() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return userName + ": " + message; }
    QString description() const override { return localtime().toString("HH:mm"); }

private:
    static QString trimmed(QString name);
};

} // namespace palvant::chat
