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
    const int inLine = std::max(1, ((isRow ? width() : height()) + dp(theme::gapSmall)) / pitch);
    for (int i = 0; i < tools.size(); ++i) {
        const QPoint place(i % inLine * pitch, i / inLine * pitch);
        tools[i]->setGeometry(QRect(isRow ? place : place.transposed(), QSize(side(), side())));
    }
    const int lines = (int(tools.size()) + inLine - 1) / inLine;
    const int across = lines * pitch - dp(theme::gapSmall);
    if (isRow)
        setFixedHeight(across);
    else
        setFixedWidth(across);
}

} // namespace palvant::whiteboard
