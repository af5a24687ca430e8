#pragma once

#include <QAbstractButton>

namespace palvant {

// A button that shows a colour. A click opens the palette, in which the participant chooses another one.
class ColorSwatcherPicker : public QAbstractButton {
    Q_OBJECT

public:
    explicit ColorSwatcherPicker(QWidget *parent = nullptr);

    QRgb selectedColor() const { return m_selectedColor; }
    void setSelectedColor(QRgb color);

    QSize sizeHint() const override;

signals:
    // The participant has chosen a colour, perhaps the same one again.
    void picked(QRgb color);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void openPalette();

    QRgb m_selectedColor = 0;
};

} // namespace palvant
