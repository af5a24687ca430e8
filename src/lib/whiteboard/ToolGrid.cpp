#include "lib/whiteboard/ToolGrid.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::whiteboard {

ToolGrid::ToolGrid(Qt::Orientation orientation) : m_orientation(orientation) {
    QSizePolicy policy = sizePolicy();
    policy.setHeightForWidth(orientation == Qt::Horizontal);
    setSizePolicy(policy);
}

int ToolGrid::side() {
    return dp(theme::touch);
}

int ToolGrid::lines(int length) const {
    const int room = std::max(1, (length + dp(theme::gapSmall)) / (side() + dp(theme::gapSmall)));
    return std::max(1, (int(tools().size()) + room - 1) / room);
}

int ToolGrid::thickness(int length) const {
    return lines(length) * (side() + dp(theme::gapSmall)) - dp(theme::gapSmall);
}

// Puts about as many tools into each line, so that the last line doesn't hold a single one.
void ToolGrid::resizeEvent(QResizeEvent *) {
    const bool isRow = m_orientation == Qt::Horizontal;
    const int pitch = side() + dp(theme::gapSmall);
    const int length = isRow ? width() : height();
    const QList<QWidget *> all = tools();
    const int inLine = std::max(1, (int(all.size()) + lines(length) - 1) / lines(length));
    for (int i = 0; i < all.size(); ++i) {
        const QPoint place(i % inLine * pitch, i / inLine * pitch);
        all[i]->setGeometry(QRect(isRow ? place : place.transposed(), QSize(side(), side())));
    }
    if (!isRow)
        setFixedWidth(thickness(length));
}

} // namespace palvant::whiteboard
