#pragma once

#include "modules/chat/model/WhomVO.h"

#include <QIcon>
#include <QStyledItemDelegate>

namespace palvant::chat {

// A row of a list of those who can be written to (`WhomVO`), with a lock where one person alone will read.
// Those with new messages stand out.
class WhomItemRenderer final : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    static QIcon pictureOf(const WhomVO &whom);

    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override;
};

} // namespace palvant::chat
