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

// All places: equal tiles, as large as there is room for them, alone or beside the one that is moved up. A
// tile that is dragged onto another one changes places with it, for this participant.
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
    TileLayoutEX *const m_tiles; // in it
    Label *const m_nobody;
    DragFrame *const m_dragFrame;
};

} // namespace palvant::desktop
