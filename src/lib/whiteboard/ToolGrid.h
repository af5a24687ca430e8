#pragma once

#include <QWidget>

namespace palvant::whiteboard {

// Its children side by side in a row or a column, and in further ones where it is too short for all of them.
class ToolGrid final : public QWidget {
public:
    explicit ToolGrid(Qt::Orientation orientation) : m_orientation(orientation) {}

    QSize minimumSizeHint() const override { return {side(), side()}; }

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    static int side();

    const Qt::Orientation m_orientation;
};

} // namespace palvant::whiteboard
