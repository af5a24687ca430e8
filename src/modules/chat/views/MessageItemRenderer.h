#pragma once

#include "modules/chat/model/ChatSettings.h"
#include "modules/chat/model/MessageVO.h"

#include <QAbstractItemView>
#include <QStyledItemDelegate>
#include <QTextDocument>

namespace palvant::chat {

// Draws one row of the message list: the sender, the text and the time. A text is laid out when it is first
// needed, and kept until it changes. With settings, font, colours, time and emoticons follow the settings and
// the message; without them, a row has the usual look of the program.
class MessageItemRenderer final : public QStyledItemDelegate {
    Q_OBJECT

public:
    explicit MessageItemRenderer(QAbstractItemView *list, const ChatSettings *settings = nullptr);

    // Call this for rows that have changed or will be removed.
    void forget(const QModelIndex &first, const QModelIndex &last);
    void forgetAll() { m_rows.clear(); }

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;

    // The address of the link at this point, or an empty text if there is no link.
    QString linkAt(const QPoint &point, const QStyleOptionViewItem &option, const QModelIndex &index) const;
    static QString firstLink(const QModelIndex &index);
    // The place beside the first line of the text, for the time or for buttons.
    QRect sidePlace(const QStyleOptionViewItem &option) const;

private:
    QRect textPlace(const QStyleOptionViewItem &option) const;
    QFont font() const;
    // Whether the message has colours of its own, which are to be shown.
    bool isColored(const MessageVO &message) const;
    const QTextDocument &textOf(const QStyleOptionViewItem &option, const QModelIndex &index) const;

    const ChatSettings *const m_settings;
    const QString m_timeFormat;
    const int m_sideWidth; // of the place for the time or for buttons
    mutable QHash<QPersistentModelIndex, std::shared_ptr<QTextDocument>> m_rows;
};

} // namespace palvant::chat
