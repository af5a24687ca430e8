#pragma once

#include "platform/widgets/PopUp.h"
#include "platform/widgets/PressCapture.h"

class QAbstractButton;

namespace palvant {
class ButtonWithIcon;
class Label;
} // namespace palvant

namespace palvant::desktop {

// A dialog that the participant can move by its title bar, but not out of the window. It opens in the middle,
// and goes back there whenever its content changes its size. While the dialog has the keyboard, Escape closes
// it and Enter presses its main button.
//
//     PopupManager::getInstance().showView([] { return new AboutMeetingView; });
class PopupGroupExtended : public PopUp {
    Q_OBJECT

public:
    explicit PopupGroupExtended(const QString &title = {});

    // Asks the PopupManager to close the dialog.
    virtual void closeView();
    void updatePopUpPosition() override;

protected:
    void setContent(QWidget *content); // deletes the content before it
    void setMainButton(QAbstractButton *button) { m_mainButton = button; }
    void setClosable(bool closable);
    void setDraggable(bool draggable) { m_isDraggable = draggable; }
    // The participant can then resize the dialog. Such a dialog has to set its first size itself.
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
    bool m_isResized = false; // by the participant; then the dialog doesn't go back to the middle
};

} // namespace palvant::desktop
