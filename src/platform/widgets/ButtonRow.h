#pragma once

#include <QLayout>

namespace palvant {

// Buttons at the right end of a line. If the line is too short for all, they stand below each other, each as
// wide as the line, with the last button on top.
class ButtonRow : public QLayout {
    Q_OBJECT

public:
    using QLayout::QLayout;
    ~ButtonRow() override;

    void addItem(QLayoutItem *item) override { m_items << item; }
    QLayoutItem *itemAt(int index) const override { return m_items.value(index); }
    QLayoutItem *takeAt(int index) override { return itemAt(index) ? m_items.takeAt(index) : nullptr; }
    int count() const override { return int(m_items.size()); }

    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    QSize sizeHint() const override;
    QSize minimumSize() const override;
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }
    void setGeometry(const QRect &place) override;

private:
    QList<QLayoutItem *> shown() const;

    QList<QLayoutItem *> m_items;
};

} // namespace palvant
