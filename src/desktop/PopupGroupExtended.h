#pragma once

#include "platform/widgets/PopUp.h"
#include "platform/widgets/PressCapture.h"

class QAbstractButton;

namespace palvant {
class ButtonWithIcon;
class Label;
} // namespace palvant

namespace palvant::desktop {

// A dialog with a title bar, by which it is moved. It opens in the middle, goes there again whenever its
// content changes its size, and never leaves the window. While it has the keyboard, Escape closes it and
// Enter presses its main button.
//
//     PopupManager::getInstance().showView([] { return new AboutMeetingView; });
class PopupGroupExtended : public PopUp {
    Q_OBJECT

public:
    explicit PopupGroupExtended(const QString &title = {});

    // Asks the pop-up manager to take it away.
    virtual void closeView();
    void updatePopUpPosition() override;

protected:
    void setContent(QWidget *content); // in place of the one before
    void setMainButton(QAbstractButton *button) { m_mainButton = button; }
    void setClosable(bool closable);
    void setDraggable(bool draggable) { m_isDraggable = draggable; }
    // By its lower right corner. It needs a size of its own.
    void setResizable();

    void changeEvent(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;

private:
    Label *const m_title;
    ButtonWithIcon *const m_closeButton;
    QWidget *const m_header;
    QWidget *m_content = nullptr;
    QPointer<QAbstractButton> m_mainButton;
    PressCapture m_press{this};
    QPoint m_from;
    QSize m_placedFor;
    bool m_isDraggable = true;
    bool m_isResized = false; // by the participant: it stays where it is
};

} // namespace palvant::desktop
