/*
 * Puts the board together with its tools on one side and a row of switches below. The header works
 * on the view's board, and the footer only shows or hides the header and the marker.
 */
#include "lib/whiteboard/PlainBoard.h"

#include "lib/whiteboard/FooterPanel.h"
#include "lib/whiteboard/HeaderPanel.h"
#include "lib/whiteboard/PointerMarker.h"
#include "lib/whiteboard/WhiteBoardView.h"

namespace palvant::whiteboard {

PlainBoard::PlainBoard(QWidget *parent) : QWidget(parent), view(new WhiteBoardView) {
    view->setPaper(Qt::white);
    auto *header = new HeaderPanel(view->board, Qt::Vertical);
    // A child of the view and in no layout, so it floats over the board and can be moved freely.
    auto *marker = new PointerMarker(view);
    // Hidden before its switch is added, because addSwitch takes the button's first state from it.
    marker->hide();
    auto *footer = new FooterPanel;
    footer->addSwitch("tools", "share32_pen_icon", header);
    footer->addSwitch("pointer", "share32_pointer_ico", marker);

    auto *row = new QHBoxLayout;
    row->setSpacing(0);
    row->addWidget(header);
    row->addWidget(view, 1);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(row, 1);
    column->addWidget(footer);
}

} // namespace palvant::whiteboard
