#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant::mobile {

// A bar at the top or the bottom of a view. The rest of the view gets its room when it slides out.
class SlidingBar final : public QWidget {
    Q_OBJECT

public:
    // The bar owns the content.
    explicit SlidingBar(QWidget *content, Qt::Edge edge = Qt::TopEdge, QWidget *parent = nullptr);

    void setShown(bool isShown, bool atOnce = false);
    // Stops the bar in the middle of its way, and lets it go on again.
    void hold(bool isHeld);
    int hiddenHeight() const;

signals:
    void slid();

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    QWidget *const m_content;
    const Qt::Edge m_edge;
    QVariantAnimation m_shown; // the visible part of the bar: from 0 to 1
};

} // namespace palvant::mobile
