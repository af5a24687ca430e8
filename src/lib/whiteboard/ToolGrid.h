#pragma once

#include <QWidget>

namespace palvant::whiteboard {

// Its children side by side in a row or a column, and in further ones where it is too short for all of them.
class ToolGrid final : public QWidget {
public:
    explicit ToolGrid(Qt::Orientation orientation);

    QSize minimumSizeHint() const override { return {side(), side()}; }
    int heightForWidth(int width) const override { return thickness(width); } // of rows

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    static int side();
    QList<QWidget *> tools() const { return findChildren<QWidget *>(Qt::FindDirectChildrenOnly); }
    // Where so much room is along them.
    int lines(int length) const;
    int thickness(int length) const;

    const Qt::Orientation m_orientation;
};

} // namespace palvant::whiteboard
