#pragma once

#include <QObject>
#include <QPointer>
#include <QWidget>

namespace palvant {

// Follows a press of the mouse, from start() on, wherever the pointer goes and whatever lies under it. The
// press ends with released() or with lost().
class PressCapture : public QObject {
    Q_OBJECT

public:
    explicit PressCapture(QWidget *widget);

    void start();
    void stop();
    bool isActive() const { return m_active; }

signals:
    // The points are positions on the screen.
    void moved(const QPointF &point);
    void released(const QPointF &point);
    // The window has lost the mouse, and won't hear of the release.
    void lost();

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QWidget *m_widget;
    bool m_active = false;
};

} // namespace palvant
