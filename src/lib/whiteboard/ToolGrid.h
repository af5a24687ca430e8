#pragma once

#include <QWidget>

namespace palvant::whiteboard {

// Lays its children out in a row or a column, or in several if one is too short for all of them.
class ToolGrid final : public QWidget {
public:
    explicit ToolGrid(Qt::Orientation orientation);

    QSize minimumSizeHint() const override { return {side(), side()}; }
    int heightForWidth(int width) const override { return thickness(width); } // used only for rows

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    static int side();
    QList<QWidget *> tools() const { return findChildren<QWidget *>(Qt::FindDirectChildrenOnly); }
    // How many rows or columns are needed if they are this long, and how thick they are together.
    int lines(int length) const;
    int thickness(int length) const;

    const Qt::Orientation m_orientation;
};

} // namespace palvant::whiteboard
