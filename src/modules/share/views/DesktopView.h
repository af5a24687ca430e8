#pragma once

#include "modules/share/model/DesktopShareArea.h"

#include <QStackedLayout>
#include <QWidget>

namespace palvant {
class Label;
class ZoomArea;
} // namespace palvant

namespace palvant::share {

// Somebody's desktop, or a word on why there is none to see. A double tap shows it pixel by pixel, and then
// as a whole again; two fingers choose any size.
class DesktopView : public QWidget {
    Q_OBJECT

public:
    // The desktop is there to see, not a word in its place.
    bool isDesktopShown() const { return m_notice->isHidden(); }

signals:
    void desktopShown(bool shown);

protected:
    // Shows the desktop in the picture while `showDesktop` says so.
    DesktopView(std::shared_ptr<DesktopShareArea> area, QWidget *picture, QWidget *parent);

    virtual void showDesktop(bool shown) = 0;
    virtual void follow(const QString &field);
    void setInfoText(); // each kind calls it when it is complete

    const std::shared_ptr<DesktopShareArea> area;
    ZoomArea *const surface;

private:
    void setImageSizes();
    void setFit();

    QStackedLayout *const m_content;
    QWidget *const m_notice;
    Label *const m_textInfo;
    Label *const m_textInfo2;
    std::optional<QPointF> m_tapped; // the place to look at more closely
};

} // namespace palvant::share
