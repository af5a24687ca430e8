#pragma once

#include <QWidget>

class QSlider;

namespace palvant {

class Label;

// A slider from 0 to 100 with its value beside it.
class ValueSlider final : public QWidget {
    Q_OBJECT

public:
    ValueSlider(Qt::Orientation orientation, int length, QWidget *parent = nullptr);

    void setName(const QString &name); // for screen readers
    void setValue(int value);          // emits no signal

signals:
    void changed(int value); // the participant moved the slider

private:
    QSlider *const m_slider;
    Label *const m_value;
};

} // namespace palvant
