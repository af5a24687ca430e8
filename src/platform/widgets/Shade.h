#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Lies under a modal pop-up and over all the rest of the window; no press gets through.
class Shade : public QWidget {
    Q_OBJECT

public:
    explicit Shade(QWidget *window);
    // Or as clear as glass, so that several are no darker than one.
    void setDark(bool isDark);
    void fadeOut();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    QVariantAnimation m_strength;
};

// The picture of a widget that has gone, fading out in its place.
class Afterimage : public QWidget {
    Q_OBJECT

public:
    Afterimage(QWidget *widget, const QPoint &movesBy);

signals:
    void gone();

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QPixmap m_picture;
    QVariantAnimation m_strength;
};

} // namespace palvant
