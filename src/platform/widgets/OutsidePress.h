#pragma once

#include <QObject>

class QWidget;

namespace palvant {

// Tells a widget, one in which something is typed, say, of each press beside it. The press goes its way
// afterwards. One in a menu that is open over the widget is not beside it: the menu may paste there.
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
