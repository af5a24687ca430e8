#pragma once

#include <QWidget>

namespace palvant {
class Label;
class WaitingBar;
} // namespace palvant

namespace palvant::share {

// Shows how much of a document has been loaded.
class PresentationPreloader final : public QWidget {
    Q_OBJECT

public:
    explicit PresentationPreloader(QWidget *parent = nullptr);

    // From 0 to 1. NaN means that the document is loading, but nobody knows how much of it has come.
    void setProgressBar(double fraction);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    Label *const infoTextField;
    WaitingBar *const m_waiting;
    double m_fraction = 0;
};

} // namespace palvant::share
