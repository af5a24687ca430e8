#pragma once

#include "lib/whiteboard/WhiteBoard.h"
#include "modules/share/model/WhiteBoardShareArea.h"
#include "platform/widgets/Panel.h"

#include <QIdentityProxyModel>

class QListView;

namespace palvant::desktop {

// A list of the layers of a board. The selected one is shown and drawn on.
class LayerPanelView final : public Panel {
    Q_OBJECT

public:
    LayerPanelView(const share::WhiteBoardShareArea &area, whiteboard::WhiteBoard &board);

signals:
    void closed();

private:
    void showLayers();

    whiteboard::WhiteBoard &m_board;
    whiteboard::BlockPointer m_block;
    QIdentityProxyModel m_layers; // of that block
    QListView *const layersListView;
};

} // namespace palvant::desktop
