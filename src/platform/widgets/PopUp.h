#pragma once

#include <QPointer>
#include <QVariant>
#include <QWidget>

namespace palvant {

class PopUpLayer;
class Shade;

// A box over the main window, of which it is a child. It is made, sized and opened, and dies by itself after
// its closed() notice; one that is to be opened again sets WA_DeleteOnClose to false.
//
// While it is modal, nothing beneath it can be pressed, focused or reached by a screen reader.
class PopUp : public QWidget {
    Q_OBJECT

public:
    PopUp();
    ~PopUp() override;

    // Without an owner over the main window. It has its own size unless it was given one.
    virtual void open(QWidget *owner = nullptr, bool modal = false);
    // Takes no input from now on; closed() follows when it has faded out.
    virtual void close(bool commit = false, const QVariant &data = {});
    bool isOpen() const { return m_open; }
    bool isModal() const { return m_shade; }

    // Asked for at the opening and whenever the size of the window or of the pop-up changes. In the middle
    // of the window, unless a subclass knows better.
    virtual void updatePopUpPosition();

signals:
    void opened();
    void closed(bool commit, const QVariant &data);
    // The mouse or a finger went down outside, at this point of the window.
    void pressedOutside(const QPoint &point);

protected:
    PopUpLayer *layer() const { return m_layer; }
    // Lets the shade go before the pop-up itself does.
    void closeShade();
    // From where it comes in and to where it goes out, beside the fading.
    void setEntrance(const QPoint &offset) { m_entrance = offset; }

    bool event(QEvent *event) override;
    bool focusNextPrevChild(bool next) override;

private:
    friend class PopUpLayer;

    void fit();
    void finish(bool commit, const QVariant &data);

    QPointer<PopUpLayer> m_layer;
    QPointer<Shade> m_shade;
    QPointer<QWidget> m_focusBefore;
    QPoint m_entrance;
    bool m_open = false;
};

} // namespace palvant
