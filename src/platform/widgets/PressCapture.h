#pragma once

#include <QObject>
#include <QPointer>
#include <QWidget>

namespace palvant {

// Follows a press, once started, wherever the pointer goes and whatever lies under it. It ends with one of
// released() and lost().
class PressCapture : public QObject {
    Q_OBJECT

public:
    explicit PressCapture(QWidget *widget);

    void start();
    void stop();
    bool isActive() const { return m_active; }

signals:
    // Points of the screen.
    void moved(const QPointF &point);
    void released(const QPointF &point);
    // The window has lost the mouse; no release will come.
    void lost();

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QWidget *m_widget;
    bool m_active = false;
};

} // namespace palvant
