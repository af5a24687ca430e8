#pragma once

#include <QAccessible>
#include <QPointer>
#include <QVariant>
#include <QWidget>

namespace palvant {

class PopUpLayer;
class Shade;

// A box over the main window, of which it is a child. It is made, sized and opened once, and dies by itself
// after its closed() notice.
//
// While it is modal, nothing beneath it can be pressed, focused or reached by a screen reader, which knows it
// by its accessible name.
class PopUp : public QWidget {
    Q_OBJECT

public:
    PopUp();
    ~PopUp() override;

    // Without an owner over the main window. It is as large as its content, unless it was given a size.
    virtual void open(QWidget *owner = nullptr, bool modal = false);
    // Gone at once for whoever presses or types; closed() follows when it has faded out.
    virtual void close(bool commit = false, const QVariant &data = {});
    bool isOpen() const { return m_open; }
    bool isModal() const { return m_open && m_modal; }
    bool isShaded() const;

    // Asked for at the opening, and whenever the size of the window or of the pop-up changes. In the middle
    // of the window, unless a subclass knows better.
    virtual void updatePopUpPosition();
    virtual QAccessible::Role role() const { return QAccessible::Dialog; }

signals:
    void opened();
    void closed(bool commit, const QVariant &data);
    // The mouse or a finger went down outside, at this point of the window. The press itself goes on.
    void pressedOutside(const QPoint &point);

protected:
    PopUpLayer *layer() const;
    // Lets the shade go before the pop-up itself does.
    void closeShade();
    // From where it comes in, and to where it goes out, beside the fading.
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
