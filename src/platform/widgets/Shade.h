#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Lies under a modal pop-up and covers the rest of the window, so that nothing there can be pressed.
class Shade : public QWidget {
    Q_OBJECT

public:
    explicit Shade(QWidget *window);
    // A shade that isn't dark is invisible: with several shades only one is dark.
    void setDark(bool isDark);
    void fadeOut();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    QVariantAnimation m_strength;
};

// Shows the last picture of a widget that is gone, and fades out.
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
