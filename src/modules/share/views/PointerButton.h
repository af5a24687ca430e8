#pragma once

#include "modules/share/model/WhiteBoardShareArea.h"
#include "platform/widgets/Button.h"

namespace palvant::share {

// Shows the pointer of an area to everybody, or hides it. The button is selected while the pointer is shown.
class PointerButton final : public SimpleToggleButton {
    Q_OBJECT

public:
    PointerButton(std::shared_ptr<WhiteBoardShareArea> area, const QString &styleName,
                  QWidget *parent = nullptr);

private:
    void send();
    void setTexts();

    const std::shared_ptr<WhiteBoardShareArea> m_area;
};

} // namespace palvant::share
