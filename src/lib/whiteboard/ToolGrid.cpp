#include "lib/whiteboard/ToolGrid.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::whiteboard {

int ToolGrid::side() {
    return dp(theme::touch);
}

void ToolGrid::resizeEvent(QResizeEvent *) {
    const bool isRow = m_orientation == Qt::Horizontal;
    const int pitch = side() + dp(theme::gapSmall);
    const QList<QWidget *> tools = findChildren<QWidget *>(Qt::FindDirectChildrenOnly);
    const int room = std::max(1, ((isRow ? width() : height()) + dp(theme::gapSmall)) / pitch);
    const int count = int(tools.size());
    const int lines = std::max(1, (count + room - 1) / room);
    const int inLine = std::max(1, (count + lines - 1) / lines); // no single one in the last
    for (int i = 0; i < count; ++i) {
        const QPoint place(i % inLine * pitch, i / inLine * pitch);
        tools[i]->setGeometry(QRect(isRow ? place : place.transposed(), QSize(side(), side())));
    }
    const int across = lines * pitch - dp(theme::gapSmall);
    if (isRow)
        setFixedHeight(across);
    else
        setFixedWidth(across);
}

} // namespace palvant::whiteboard
