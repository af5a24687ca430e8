#include "platform/widgets/ColorSwatcherPicker.h"

#include "platform/widgets/ColorSwatcherPanel.h"
#include "platform/widgets/PopUp.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant {

ColorSwatcherPicker::ColorSwatcherPicker(QWidget *parent) : QAbstractButton(parent) {
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    connect(this, &QAbstractButton::clicked, this, &ColorSwatcherPicker::openPalette);
}

void ColorSwatcherPicker::setSelectedColor(QRgb color) {
    if (std::exchange(m_selectedColor, color) != color)
        update();
}

QSize ColorSwatcherPicker::sizeHint() const {
    return {dp(theme::touch), dp(theme::touch)};
}

void ColorSwatcherPicker::openPalette() {
    auto *popUp = new PopUp;
    popUp->setAccessibleName(accessibleName());
    auto *palette = new ColorSwatcherPanel;
    palette->setAccessibleName(accessibleName());
    palette->setSelectedColor(m_selectedColor);
    auto *column = new QVBoxLayout(popUp);
    column->addWidget(palette);
    connect(palette, &ColorSwatcherPanel::selected, this, [this, popUp](QRgb color) {
        popUp->close();
        setSelectedColor(color);
        emit picked(color);
    });
    connect(popUp, &PopUp::pressedOutside, popUp, [popUp] { popUp->close(); });
    popUp->open(this);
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
