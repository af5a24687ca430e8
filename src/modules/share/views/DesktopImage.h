#pragma once

#include "modules/share/model/DesktopShareArea.h"

#include <QWidget>

namespace palvant::share {

// The present picture of a desktop, as large as the widget.
class DesktopImage final : public QWidget {
    Q_OBJECT

public:
    explicit DesktopImage(std::shared_ptr<DesktopShareArea> area, QWidget *parent = nullptr);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void repaintPart(const QRect &changed);

    const std::shared_ptr<DesktopShareArea> m_area;
};

} // namespace palvant::share
