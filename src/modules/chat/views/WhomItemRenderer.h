#pragma once

#include "modules/chat/model/WhomVO.h"

#include <QIcon>
#include <QStyledItemDelegate>

namespace palvant::chat {

// A row in a list of chats and participants to write to (`WhomVO`). It has a lock if only one person will
// read the message, and stands out if there are new messages.
class WhomItemRenderer final : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    static QIcon pictureOf(const WhomVO &whom);

    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override;
};

} // namespace palvant::chat
