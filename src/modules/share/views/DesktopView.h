#pragma once

#include "modules/share/model/DesktopShareArea.h"

#include <QStackedLayout>
#include <QWidget>

namespace palvant {
class Label;
class ZoomArea;
} // namespace palvant

namespace palvant::share {

// Shows the desktop of a participant, or a notice that says why it can't be seen. On a phone, a double tap
// shows the desktop in its own size, and the next one the whole desktop again.
class DesktopView : public QWidget {
    Q_OBJECT

public:
    // Whether the desktop is shown, and not the notice.
    bool isDesktopShown() const { return m_notice->isHidden(); }

signals:
    void desktopShown(bool shown);

protected:
    // `picture` is the widget that shows the desktop. showDesktop() is called to start or to stop it.
    DesktopView(std::shared_ptr<DesktopShareArea> area, QWidget *picture, QWidget *parent);

    virtual void showDesktop(bool shown) = 0;
    virtual void follow(const QString &field);
    void setInfoText(); // each subclass calls this at the end of its constructor

    const std::shared_ptr<DesktopShareArea> area;
    ZoomArea *const surface;

private:
    void setImageSizes();
    void setFit();

    QStackedLayout *const m_content;
    QWidget *const m_notice;
    Label *const m_textInfo;
    Label *const m_textInfo2;
    std::optional<QPointF> m_tapped; // where the participant has tapped to see more of it
};

} // namespace palvant::share
