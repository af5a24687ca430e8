#pragma once

#include <QObject>

class QWidget;

namespace palvant {

// Tells of each press outside a widget, for example to end the typing in a text field. What is pressed gets
// the press as usual. While a menu is open, nothing is told: the menu may paste into the widget.
class OutsidePress final : public QObject {
    Q_OBJECT

public:
    explicit OutsidePress(QWidget *inside);

signals:
    void pressed(QWidget *on);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QWidget *const m_inside;
};

} // namespace palvant
