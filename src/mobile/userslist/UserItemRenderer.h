#pragma once

#include <QStyledItemDelegate>

namespace palvant::mobile {

// Paints one participant: the role, the name, the raised hand, the emotion and the devices.
class UserItemRenderer final : public QStyledItemDelegate {
    Q_OBJECT

public:
    static constexpr int height = 68;

    using QStyledItemDelegate::QStyledItemDelegate;

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;
};

} // namespace palvant::mobile
