#pragma once

#include <QWidget>

class QScrollArea;

namespace palvant {
class Label;
class TileLayoutEX;
} // namespace palvant

namespace palvant::conference {
class ConferenceModel;
class TranslationVO;
} // namespace palvant::conference

namespace palvant::desktop {

class TranslationRenderer;

// Shows all places as equal tiles, which are as large as possible. If a place is moved up, it is large, and
// the others stand beside or below it. If the participant drags a tile onto another one, the two change
// places, for this participant only.
class TranslationsArea final : public QWidget {
    Q_OBJECT

public:
    TranslationsArea();

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    class DragFrame;

    void follow();
    void arrange();
    void placeTiles(const std::vector<TranslationRenderer *> &tiles);
    TranslationRenderer *addRenderer(const std::shared_ptr<conference::TranslationVO> &window);
    void drop(const TranslationRenderer *dragged, const QPoint &at);

    conference::ConferenceModel &m_model;
    std::vector<TranslationRenderer *> m_renderers; // in the order of the model's list
    QScrollArea *const rendererContainer;
    TileLayoutEX *const m_tiles; // the layout inside rendererContainer
    Label *const m_nobody;
    DragFrame *const m_dragFrame;
};

} // namespace palvant::desktop
