#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant::mobile {

// A bar at the top or the bottom of a view that slides out of it, and leaves its room to what lies between.
class SlidingBar final : public QWidget {
    Q_OBJECT

public:
    // Takes the content over.
    explicit SlidingBar(QWidget *content, Qt::Edge edge = Qt::TopEdge, QWidget *parent = nullptr);

    void setShown(bool isShown, bool atOnce = false);
    // Stops it where it is, until it may slide on.
    void hold(bool isHeld);
    int hiddenHeight() const;

signals:
    void slid();

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    QWidget *const m_content;
    const Qt::Edge m_edge;
    QVariantAnimation m_shown; // how much of it
};

} // namespace palvant::mobile
