#pragma once

#include <QWidget>

namespace palvant {

// A container with a background, which its style name decides.
class Panel : public QWidget {
    Q_OBJECT

public:
    explicit Panel(const QString &styleName = {}, QWidget *parent = nullptr);

protected:
    void paintEvent(QPaintEvent *event) override;

    QString styleName;
};

// A panel that shows that the mouse is over it.
class RollContainer : public Panel {
    Q_OBJECT

public:
    using Panel::Panel;

    bool isOver() const { return over; }

protected:
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    bool over = false;
};

} // namespace palvant
