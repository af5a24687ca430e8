#pragma once

#include <QWidget>

namespace palvant {
class Label;
class WaitingBar;
} // namespace palvant

namespace palvant::share {

// How much of a document has come.
class PresentationPreloader final : public QWidget {
    Q_OBJECT

public:
    explicit PresentationPreloader(QWidget *parent = nullptr);

    // From 0 to 1. Without a finite number it goes on, and nobody knows for how long.
    void setProgressBar(double fraction);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    Label *const infoTextField;
    WaitingBar *const m_waiting;
    double m_fraction = 0;
};

} // namespace palvant::share
