#pragma once

#include "modules/share/views/DesktopView.h"

class QPropertyAnimation;

namespace palvant {
class ImageEX;
}

namespace palvant::share {

class DesktopImage;

// A desktop that comes as pictures, with the sharer's pointer over it.
class ShareDesktopView final : public DesktopView {
    Q_OBJECT

public:
    explicit ShareDesktopView(const std::shared_ptr<DesktopShareArea> &area, QWidget *parent = nullptr);

private:
    ShareDesktopView(const std::shared_ptr<DesktopShareArea> &area, DesktopImage *image, QWidget *parent);

    void showDesktop(bool shown) override;
    void follow(const QString &field) override;
    void moveCursor();
    QPoint cursorPlace() const;

    DesktopImage *const m_image;
    ImageEX *const m_cursor;
    QPropertyAnimation *const m_glide;
};

} // namespace palvant::share
