#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant {

// The pop-ups of one main window, in the order in which they lie on each other. It is made together with the
// window. Views don't use it: they open a `PopUp`.
class PopUpLayer : public QObject {
    Q_OBJECT

public:
    explicit PopUpLayer(QWidget *window);
    ~PopUpLayer() override;

    // The layer of the widget's window, or that of the main window if there is no widget. A null pointer
    // while there is no window.
    static PopUpLayer *of(const QWidget *widget = nullptr);

    // Closes all pop-ups that are open now, in every window, without committing anything. Called when the
    // participant leaves the room.
    static void closeAllPopUps();

    // Puts all pop-ups above a view that has just been added.
    void raise();

    QWidget *window() const { return m_window; }
    // The part of the window in which pop-ups can stand: all but the soft keyboard.
    QRect area() const;

    const QList<PopUp *> &popUps() const { return m_popUps; }
    PopUp *topModal() const;
    // False if a modal pop-up covers the widget.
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
    bool isStrayClick(const QMouseEvent &press);
    bool eventFilter(QObject *object, QEvent *event) override;

    QWidget *m_window;
    QList<PopUp *> m_popUps;
    // Of quick clicks in one place: what the first one has pressed, the place, and when the last one came.
    QPointer<QWidget> m_pressed;
    QPointF m_pressPlace;
    quint64 m_lastPress = 0;
};

} // namespace palvant
