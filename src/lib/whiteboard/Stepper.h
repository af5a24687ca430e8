#pragma once

#include <QWidget>

class QAbstractButton;

namespace palvant::whiteboard {

// Shows one of several values, between two buttons that go to the value before or after it.
class Stepper final : public QWidget {
    Q_OBJECT

public:
    // Paints the value with this number, counted from 0, into the rectangle.
    using Paint = std::function<void(QPainter &, const QRect &, int)>;

    Stepper(Qt::Orientation orientation, int count, Paint paint);

    int value() const { return m_value; }
    void setValue(int value);
    void setName(const QString &name);

signals:
    // The participant has pressed one of the buttons.
    void stepped(int value);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void step(int way);

    const int m_count;
    const Paint m_paint;
    int m_value = 0;
    QAbstractButton *m_less;
    QAbstractButton *m_more;
    QWidget *m_place;
};

} // namespace palvant::whiteboard
