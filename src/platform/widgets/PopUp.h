#pragma once

#include <QAccessible>
#include <QPointer>
#include <QVariant>
#include <QWidget>

namespace palvant {

class PopUpLayer;
class Shade;

// A box that lies over the main window, as a child of this window. It is opened only once, and deletes itself
// after it has emitted closed().
//
// While a modal pop-up is open, nothing below it can be pressed, get the focus or be reached by a screen
// reader. Screen readers tell a pop-up's accessible name when it opens.
class PopUp : public QWidget {
    Q_OBJECT

public:
    PopUp();
    ~PopUp() override;

    // Opens over the owner's window, or over the main window if there is no owner. The pop-up is as large as
    // its content, unless it was given a size before.
    virtual void open(QWidget *owner = nullptr, bool modal = false);
    // The pop-up gets no presses and no keys any more. When it has faded out, it emits closed().
    virtual void close(bool commit = false, const QVariant &data = {});
    // The participant has pressed the back key of a phone. Returns false if the pop-up stays in spite of it.
    virtual bool handleBack();
    bool isOpen() const { return m_open; }
    bool isModal() const { return m_open && m_modal; }
    bool isShaded() const;

    // Puts the pop-up into the middle of the window; subclasses can choose another place. Called when the
    // pop-up opens, and whenever its size or the size of the window changes.
    virtual void updatePopUpPosition();
    virtual QAccessible::Role role() const { return QAccessible::Dialog; }

signals:
    void opened();
    void closed(bool commit, const QVariant &data);
    // The mouse or a finger went down outside, at this point of the window. What lies there gets the press,
    // too.
    void pressedOutside(const QPoint &point);

protected:
    PopUpLayer *layer() const;
    // Called when a modal pop-up has opened.
    virtual void takeKeyboard() { setFocus(Qt::PopupFocusReason); }
    // Removes the shade while the pop-up is still open.
    void closeShade();
    // While the pop-up fades in, it also moves by this distance to its place. While it fades out, it moves
    // back.
    void setEntrance(const QPoint &offset) { m_entrance = offset; }

    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    bool focusNextPrevChild(bool next) override;

private:
    friend class PopUpLayer;

    void fit();
    void fadeIn();
    void finish(bool commit, const QVariant &data);

    QPointer<PopUpLayer> m_layer;
    QPointer<Shade> m_shade;
    QPointer<QWidget> m_focusBefore;
    QPoint m_entrance;
    QSize m_least;
    bool m_open = false;
    bool m_modal = false;
    bool m_sizedByContent = true;
    bool m_fitting = false;
};

} // namespace palvant
