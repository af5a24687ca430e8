#pragma once

#include "mobile/share/DesktopMobileView.h"

class QPropertyAnimation;

namespace palvant {
class ImageEX;
}

namespace palvant::share {
class DesktopImage;
}

namespace palvant::mobile {

// A desktop that comes as pictures, with the sharer's pointer over it.
class ShareDesktopMobileView final : public DesktopMobileView {
    Q_OBJECT

public:
    explicit ShareDesktopMobileView(const std::shared_ptr<share::DesktopShareArea> &area,
                                    QWidget *parent = nullptr);

private:
    ShareDesktopMobileView(const std::shared_ptr<share::DesktopShareArea> &area, share::DesktopImage *image,
                           QWidget *parent);

    void showDesktop(bool shown) override;
    void follow(const QString &field) override;
    void moveCursor();

    share::DesktopImage *const m_image;
    ImageEX *const m_cursor;
    QPropertyAnimation *const m_glide;
};

} // namespace palvant::mobile
