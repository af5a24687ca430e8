#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Shows that something goes on, when nobody knows for how long.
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
