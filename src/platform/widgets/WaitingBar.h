#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Shows that something is going on, for as long as nobody knows how much of it is done.
class WaitingBar : public QWidget {
    Q_OBJECT

public:
    explicit WaitingBar(QWidget *parent = nullptr);

protected:
    void showEvent(QShowEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    QVariantAnimation m_place;
};

} // namespace palvant
