#pragma once

#include <QVariantAnimation>
#include <QWidget>

namespace palvant::mobile {

// A bar at the top of a view that slides out of it, and leaves its room to what lies below.
class SlidingBar final : public QWidget {
    Q_OBJECT

public:
    // Takes the content over.
    explicit SlidingBar(QWidget *content, QWidget *parent = nullptr);

    void setShown(bool isShown, bool atOnce = false);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    QWidget *const m_content;
    QVariantAnimation m_shown; // how much of it
};

} // namespace palvant::mobile
