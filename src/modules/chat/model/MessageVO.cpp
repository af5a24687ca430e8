#include "modules/chat/model/MessageVO.h"

#include "core/session/TimeManager.h"
#include "lib/smileys/SmileyParser.h"
#include "lib/utils/URL.h"
#include "lib/utils/Utils.h"
#include "platform/widgets/LongText.h"

namespace palvant::chat {

namespace {

// Put before and after each link, so that the text can be split there. If a participant types these
// characters, they are not shown.
const QString MARKER = "*-+";

const QString BEGIN = R"re(\b((?:(?:https?|ftp|gopher|telnet|file)://|www.))re";
const QString SIGNS = R"re(-A-Z0-9+&@#="$'/%?~_|!:,.;)re";
// Brackets belong to a link only in pairs, as in http://example.org/Force_(physics).
const QRegularExpression LINK(BEGIN + "(?:[" + SIGNS + "]|\\([" + SIGNS + "]*\\))+(?<![?!:,.;]))",
                              QRegularExpression::CaseInsensitiveOption);
// A link that reaches the end of the shortened text. The rest of the link may have been cut off.
const QRegularExpression LAST_LINK(BEGIN + "[" + SIGNS + "()]*+\\z)",
                                   QRegularExpression::CaseInsensitiveOption);

} // namespace

QDateTime MessageVO::localtime() const {
    return TimeManager::getLocalTime(serverTime->isEmpty() ? "0" : serverTime());
}

TextFlow MessageVO::composeMessage(bool showTime, bool showSmiles) const {
    TextFlow flow;
    if (showTime)
        flow << FlowElement{.text = localtime().toString("HH:mm:ss "), .color = DISABLED_FONT_COLOR};
    flow << FlowElement{
        .text = userName + ": ", .color = hidden ? DISABLED_FONT_COLOR : DEFAULT_FONT_COLOR, .isBold = true};
    QString marked = message->left(longestShown);
    QString end;
    if (message->size() > longestShown) {
        end = LAST_LINK.match(marked).captured(); // half an address must not become a link
        marked.chop(end.size());
        end += u'…';
    }
    marked.replace(LINK, MARKER + "\\1" + MARKER);
    for (const QString &piece : marked.split(MARKER, Qt::SkipEmptyParts)) {
        // The address stays as it was typed. If it were decoded, it could open another page.
        if (piece.contains(LINK))
            flow << FlowElement{.text = piece,
                                .address = URL(piece).protocol().isEmpty() ? "http://" + piece : piece};
        else if (showSmiles)
            flow << SmileyParser::getSmileysArray(piece);
        else
            flow << FlowElement{piece};
    }
    if (!end.isEmpty())
        flow << FlowElement{end};
    return flow;
}

void MessageVO::update(const MessageVO &other) {
    hidden = other.hidden;
    chatId = other.chatId;
    message = other.message;
    fontColor = other.fontColor;
    backgroundColor = other.backgroundColor;
    serverTime = other.serverTime;
    userId = other.userId;
    userName = other.userName;
}

std::shared_ptr<MessageVO> MessageVO::clone() const {
    auto copy = std::make_shared<MessageVO>();
    copy->messageId = messageId;
    copy->update(*this);
    return copy;
}

// A colour is sent as a decimal text of its whole 32-bit value.
void MessageVO::write(ParamsReader &out) const {
    out.writeString(messageId);
    out.writeBoolean(hidden);
    out.writeString(chatId);
    out.writeString(message);
    out.writeString(QString::number(fontColor));
    out.writeString(QString::number(backgroundColor));
    out.writeString(serverTime);
    out.writeString(userId);
    out.writeString(userName);
}

void MessageVO::read(ParamsReader &in) {
    messageId = in.readString();
    hidden = in.readBoolean();
    chatId = in.readString();
    message = in.readString();
    fontColor = in.readString().toUInt();
    backgroundColor = in.readString().toUInt();
    serverTime = in.readString();
    userId = in.readString();
    userName = in.readString();
}

QString MessageVO::trimmed(QString name) {
    return Utils::trim(name);
}

} // namespace palvant::chat
