#pragma once

#include <QProxyStyle>

namespace palvant {

// Draws Qt's own widgets in the look of the theme, so that they look like ours.
class ThemeStyle : public QProxyStyle {
    Q_OBJECT

public:
    ThemeStyle();

    void polish(QWidget *widget) override;
    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
                       const QWidget *widget) const override;
    void drawControl(ControlElement element, const QStyleOption *option, QPainter *painter,
                     const QWidget *widget) const override;
    void drawComplexControl(ComplexControl control, const QStyleOptionComplex *option, QPainter *painter,
                            const QWidget *widget) const override;
    QRect subElementRect(SubElement element, const QStyleOption *option,
                         const QWidget *widget) const override;
    QRect subControlRect(ComplexControl control, const QStyleOptionComplex *option, SubControl part,
                         const QWidget *widget) const override;
    QSize sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &size,
                           const QWidget *widget) const override;
    int pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override;
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *data) const override;

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
};

// For controls that paint themselves: the surface, and the ring around the control that has the keyboard. A
// radius is given in design pixels.
void paintPanel(QPainter &painter, const QRectF &place, const QColor &fill, int radius,
                const QColor &outline = Qt::transparent);
void paintFocus(QPainter &painter, const QRectF &place, int radius);
bool showsKeyboardFocus(const QStyleOption &option);

} // namespace palvant
