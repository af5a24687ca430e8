#include "platform/widgets/ColorSwatcherPicker.h"

#include "platform/widgets/ColorSwatcherPanel.h"
#include "platform/widgets/PopUp.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant {

ColorSwatcherPicker::ColorSwatcherPicker(QWidget *parent) : QAbstractButton(parent) {
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFocusPolicy(Qt::TabFocus); // whoever chooses a colour for their text goes on typing
    connect(this, &QAbstractButton::clicked, this, &ColorSwatcherPicker::openPalette);
}

void ColorSwatcherPicker::setSelectedColor(QRgb color) {
    if (std::exchange(m_selectedColor, color) != color)
        update();
}

QSize ColorSwatcherPicker::sizeHint() const {
    return {dp(theme::touch), dp(theme::touch)};
}

// The palette opens in a pop-up on a phone, and in a menu at a computer.
void ColorSwatcherPicker::openPalette() {
    auto *palette = new ColorSwatcherPanel;
    palette->setAccessibleName(accessibleName());
    palette->setSelectedColor(m_selectedColor);
    std::function<void()> close = closeMenus;
    if (theme::density() == theme::Density::Mouse) {
        auto *menu = new QMenu(this);
        addControl(menu, palette);
        connect(menu, &QMenu::aboutToHide, menu, &QObject::deleteLater);
        openMenu(menu, this);
    } else {
        auto *popUp = new PopUp;
        popUp->setAccessibleName(accessibleName());
        (new QVBoxLayout(popUp))->addWidget(palette);
        connect(popUp, &PopUp::pressedOutside, popUp, [popUp] { popUp->close(); });
        popUp->open(this);
        close = [popUp] { popUp->close(); };
    }
    connect(palette, &ColorSwatcherPanel::selected, this, [this, close](QRgb color) {
        close();
        setSelectedColor(color);
        emit picked(color);
    });
}

void ColorSwatcherPicker::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const int edge = dp(theme::gap);
    if (isDown())
        paintPanel(painter, rect(), theme::pressed, theme::radius);
    paintPanel(painter, rect().adjusted(edge, edge, -edge, -edge), QColor::fromRgb(m_selectedColor),
               theme::radiusSmall, theme::text);
    QStyleOption option;
    option.initFrom(this);
    if (showsKeyboardFocus(option))
        paintFocus(painter, rect(), theme::radius);
}

} // namespace palvant
