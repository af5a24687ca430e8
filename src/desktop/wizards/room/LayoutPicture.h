#pragma once

#include "modules/controlpanel/model/LayoutVO.h"

#include <QWidget>

namespace palvant::desktop {

// A small picture of a layout, which shows where the windows are.
class LayoutPicture final : public QWidget {
    Q_OBJECT

public:
    explicit LayoutPicture(std::shared_ptr<controlpanel::LayoutVO> layout);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const std::shared_ptr<controlpanel::LayoutVO> m_layout;
};

} // namespace palvant::desktop
