#pragma once

#include "modules/chat/model/MessageVO.h"

#include <QAbstractItemView>
#include <QStyledItemDelegate>
#include <QTextDocument>

namespace palvant::mobile {

// One row of the message list: who says what, and when. The texts are laid out when they are first needed,
// and kept until they change.
class MessageItemRenderer final : public QStyledItemDelegate {
    Q_OBJECT

public:
    explicit MessageItemRenderer(QAbstractItemView *list) : QStyledItemDelegate(list) {}

    // What has changed, or gone, is laid out anew.
    void forget(const QModelIndex &first, const QModelIndex &last);
    void forgetAll() { m_rows.clear(); }

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;

    // The address of the link at a point of the row; empty where there is none.
    QString linkAt(const QPoint &point, const QStyleOptionViewItem &option, const QModelIndex &index) const;
    static QString firstLink(const QModelIndex &index);

private:
    const QTextDocument &textOf(const QStyleOptionViewItem &option, const QModelIndex &index) const;

    mutable QHash<QPersistentModelIndex, std::shared_ptr<QTextDocument>> m_rows;
};

} // namespace palvant::mobile
