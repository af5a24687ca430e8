#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant {

// The pop-ups of one main window, in the order in which they lie on each other. Made together with the
// window; the views never need it, they open a `PopUp`.
class PopUpLayer : public QObject {
    Q_OBJECT

public:
    explicit PopUpLayer(QWidget *window);
    ~PopUpLayer() override;

    // That of the widget's window; without one, that of the program's main window. None while there is no
    // window.
    static PopUpLayer *of(const QWidget *widget = nullptr);

    // Takes down each pop-up that is open now, in every window, without committing anything: the participant
    // leaves the room.
    static void closeAllPopUps();

    // Brings all pop-ups above a view that has just come.
    void raise();

    QWidget *window() const { return m_window; }
    // What the pop-ups have of the window: all but the soft keyboard.
    QRect area() const;

    const QList<PopUp *> &popUps() const { return m_popUps; }
    PopUp *topModal() const;
    // False for all that a modal pop-up covers.
    bool isReachable(const QWidget *widget) const;

private:
    friend class PopUp;

    void add(PopUp *popUp);
    void remove(PopUp *popUp);
    void showOrder();
    bool isOnAnother(const PopUp *popUp) const;
    void shade();
    void keepFocus(QWidget *now);
    void place();
    void press(const QPoint &point);
    bool eventFilter(QObject *object, QEvent *event) override;

    QWidget *m_window;
    QList<PopUp *> m_popUps;
};

} // namespace palvant
