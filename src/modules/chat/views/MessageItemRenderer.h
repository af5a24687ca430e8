#pragma once

#include "modules/chat/model/ChatSettings.h"
#include "modules/chat/model/MessageVO.h"

#include <QAbstractItemView>
#include <QStyledItemDelegate>
#include <QTextDocument>

namespace palvant::chat {

// One row of the message list: who says what, and when. The texts are laid out when they are first needed,
// and kept until they change. With settings, a row looks as these and its message say; without, as all else
// here.
class MessageItemRenderer final : public QStyledItemDelegate {
    Q_OBJECT

public:
    explicit MessageItemRenderer(QAbstractItemView *list, const ChatSettings *settings = nullptr);

    // What has changed, or gone, is laid out anew.
    void forget(const QModelIndex &first, const QModelIndex &last);
    void forgetAll() { m_rows.clear(); }

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;

    // The address of the link at a point of the row; empty where there is none.
    QString linkAt(const QPoint &point, const QStyleOptionViewItem &option, const QModelIndex &index) const;
    static QString firstLink(const QModelIndex &index);
    // Beside the first line of the text: the time, or controls of the row.
    QRect sidePlace(const QStyleOptionViewItem &option) const;

private:
    QRect textPlace(const QStyleOptionViewItem &option) const;
    QFont font() const;
    // The sender has chosen how it looks.
    bool isColored(const MessageVO &message) const;
    const QTextDocument &textOf(const QStyleOptionViewItem &option, const QModelIndex &index) const;

    const ChatSettings *const m_settings;
    const QString m_timeFormat;
    const int m_sideWidth; // for the time, and for controls of the row
    mutable QHash<QPersistentModelIndex, std::shared_ptr<QTextDocument>> m_rows;
};

} // namespace palvant::chat
