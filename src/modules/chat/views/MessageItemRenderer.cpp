#include "modules/chat/views/MessageItemRenderer.h"

#include "lib/records/ObservableList.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/LongText.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextPictures.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/WebLink.h"

#include <QAbstractTextDocumentLayout>

namespace palvant::chat {

namespace {

constexpr theme::Size sideMargin = theme::gap;
constexpr int textMargin = 10; // above and below
constexpr int rowGap = 4;
constexpr int smileySize = 40;
constexpr int controlsWidth = 112;
constexpr int usualFontSize = 11; // in the settings
const QString usualFontName = "Verdana";

QColor shown(QRgb color) {
    return QColor::fromRgb(color);
}

const MessageVO &messageAt(const QModelIndex &index) {
    const auto record = index.data(ObservableListBase::RecordRole).value<std::shared_ptr<Record>>();
    return static_cast<const MessageVO &>(*record);
}

// Unicode characters that begin and end a piece of text with its own writing direction. Without them, a name
// from right to left could turn the rest of its line around, and a link could look like another one.
constexpr QChar ISOLATE(0x2068), END(0x2069);

class MessageText final : public QTextDocument {
public:
    // Without a colour, the text has the colours of the theme.
    MessageText(const MessageVO &message, const QFont &font, bool showsSmiles,
                const std::optional<QColor> &color) {
        setDocumentMargin(0);
        setUndoRedoEnabled(false);
        setDefaultFont(font);
        layOutQuickly(this);
        QTextCursor cursor(this);
        cursor.beginEditBlock(); // otherwise Qt lays out the whole text after each piece
        for (const FlowElement &element : message.composeMessage(false, showsSmiles)) {
            QTextCharFormat format;
            if (element.isBold) {
                format.setFontWeight(QFont::DemiBold);
                format.setForeground(color.value_or(isOwn(message) ? theme::accent : theme::textMuted));
                cursor.insertText(ISOLATE + shownPart(message.userName) + END + ": ", format);
                cursor.insertText(ISOLATE, {}); // ends with the paragraph
            } else if (isWebLink(element.address)) {
                format.setAnchor(true);
                format.setAnchorHref(element.address);
                format.setForeground(color.value_or(theme::accent));
                format.setFontUnderline(true);
                cursor.insertText(ISOLATE + element.text + END, format);
            } else if (!element.picture.isEmpty()) {
                TextPictures::insert(cursor, element.picture, dp(smileySize));
            } else {
                cursor.insertText(element.text, {});
            }
        }
        cursor.endEditBlock();
    }

    static bool isOwn(const MessageVO &message) { return message.userId == ModelsFacade::getOwnUserId(); }

    TextPictures pictures{this};
};

} // namespace

MessageItemRenderer::MessageItemRenderer(QAbstractItemView *list, const ChatSettings *settings)
    : QStyledItemDelegate(list), m_settings(settings), m_timeFormat(settings ? "HH:mm:ss" : "HH:mm"),
      m_sideWidth(
          std::max(theme::widthOf(QTime(0, 0).toString(m_timeFormat), theme::font(theme::Text::Caption)),
                   settings ? dp(controlsWidth) : 0)) {}

QRect MessageItemRenderer::textPlace(const QStyleOptionViewItem &option) const {
    const int side = dp(2 * sideMargin);
    return option.rect.adjusted(side, dp(textMargin), -side - m_sideWidth - dp(theme::gap),
                                -dp(textMargin + rowGap));
}

QRect MessageItemRenderer::sidePlace(const QStyleOptionViewItem &option) const {
    const QRect text = textPlace(option);
    return {text.right() + dp(theme::gap), text.top(), m_sideWidth, QFontMetrics(font()).height()};
}

QFont MessageItemRenderer::font() const {
    QFont font = theme::font();
    if (m_settings) {
        // If the usual font is missing, the theme's stands in. For the others, the system knows similar ones.
        const bool isUsual = m_settings->fontName == usualFontName;
        font.setFamilies(QStringList(m_settings->fontName) + (isUsual ? font.families() : QStringList()));
        font.setPixelSize(std::max(1, font.pixelSize() * m_settings->fontSize / usualFontSize));
    }
    return font;
}

bool MessageItemRenderer::isColored(const MessageVO &message) const {
    const auto differ = [](QRgb one, QRgb other) { return (one ^ other) & 0xFFFFFF; };
    return m_settings && !message.hidden &&
           (differ(message.fontColor, MessageVO::DEFAULT_FONT_COLOR) ||
            differ(message.backgroundColor, MessageVO::DEFAULT_BACKGROUND_COLOR));
}

void MessageItemRenderer::forget(const QModelIndex &first, const QModelIndex &last) {
    for (int row = first.row(); row <= last.row(); ++row)
        m_rows.remove(first.siblingAtRow(row));
}

const QTextDocument &MessageItemRenderer::textOf(const QStyleOptionViewItem &option,
                                                 const QModelIndex &index) const {
    const MessageVO &message = messageAt(index);
    std::shared_ptr<QTextDocument> &text = m_rows[index];
    if (!text) {
        const auto anew = std::make_shared<MessageText>(
            message, font(), !m_settings || m_settings->showSmiles,
            isColored(message) ? std::optional(shown(message.color())) : std::nullopt);
        auto *list = qobject_cast<QAbstractItemView *>(parent());
        connect(&anew->pictures, &TextPictures::moved, list,
                [list, row = QPersistentModelIndex(index)] { list->update(row); });
        text = anew;
    }
    const int width = textPlace(option).width();
    if (text->textWidth() != width) // Qt lays out the text again even for the same width
        text->setTextWidth(width);
    return *text;
}

QSize MessageItemRenderer::sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const {
    return {option.rect.width(),
            int(std::ceil(textOf(option, index).size().height())) + dp(2 * textMargin + rowGap)};
}

void MessageItemRenderer::paint(QPainter *painter, const QStyleOptionViewItem &option,
                                const QModelIndex &index) const {
    const MessageVO &message = messageAt(index);
    const QTextDocument &text = textOf(option, index);
    const QRect place = textPlace(option);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    if (message.hidden)
        painter->setOpacity(theme::disabledOpacity);
    const bool isColored = this->isColored(message);
    if (isColored || MessageText::isOwn(message))
        paintPanel(*painter, option.rect.adjusted(dp(sideMargin), 0, -dp(sideMargin), -dp(rowGap)),
                   isColored ? shown(message.background()) : theme::raised, theme::radiusSmall);
    painter->setFont(theme::font(theme::Text::Caption));
    painter->setPen(isColored ? shown(message.color()) : theme::textMuted);
    if (!m_settings || m_settings->showTime)
        painter->drawText(sidePlace(option), Qt::AlignRight | Qt::AlignVCenter,
                          message.localtime().toString(m_timeFormat));
    painter->translate(place.topLeft());
    QAbstractTextDocumentLayout::PaintContext context;
    context.palette.setColor(QPalette::Text, isColored ? shown(message.color()) : theme::text);
    text.documentLayout()->draw(painter, context);
    painter->restore();
    if (showsKeyboardFocus(option))
        paintFocus(*painter, option.rect, theme::radiusSmall);
}

QString MessageItemRenderer::linkAt(const QPoint &point, const QStyleOptionViewItem &option,
                                    const QModelIndex &index) const {
    return textOf(option, index).documentLayout()->anchorAt(point - textPlace(option).topLeft());
}

QString MessageItemRenderer::firstLink(const QModelIndex &index) {
    for (const FlowElement &element : messageAt(index).composeMessage(false, false)) {
        if (isWebLink(element.address))
            return element.address;
    }
    return {};
}

} // namespace palvant::chat
