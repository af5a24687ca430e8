#pragma once

#include "platform/widgets/CommitPass.h"
#include "platform/widgets/PressCapture.h"

#include <QWidget>

namespace palvant::conference {
class SimpleBroadcastingRenderer;
class TranslationVO;
} // namespace palvant::conference

namespace palvant::desktop {

class BroadcastUtils;
class SettingsPanel;

// One place in the conference window. It shows the participant who broadcasts there and, while the mouse or
// the keyboard focus is on it, the buttons of the place. It can be dragged by its picture.
class TranslationRenderer final : public QWidget {
    Q_OBJECT

public:
    TranslationRenderer(const std::shared_ptr<conference::TranslationVO> &data, QWidget *parent);
    ~TranslationRenderer() override;

    const std::shared_ptr<conference::TranslationVO> &data() const;
    void setData(const std::shared_ptr<conference::TranslationVO> &data);

signals:
    // `at` is the mouse's position on the screen.
    void dragged(const QPoint &at);
    void dropped(const QPoint &at);
    void dragLost();

protected:
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;

private:
    void showPanel();
    void showInfo();
    void place();
    void released(const QPoint &at);

    conference::SimpleBroadcastingRenderer *const m_view;
    SettingsPanel *const mxml_settingsPanel;
    BroadcastUtils *broadcastInfo = nullptr; // null unless technical figures are to be shown
    PressCapture m_press{this};
    QPoint m_pressedAt;
    bool m_isDragged = false;
    bool m_isOver = false;
    CommitPass m_hover{this, [this] { showPanel(); }};
};

} // namespace palvant::desktop
