#pragma once

#include <QAbstractButton>

namespace palvant {

// A button that shows a colour. It opens the palette, and takes the colour that is chosen there.
class ColorSwatcherPicker : public QAbstractButton {
    Q_OBJECT

public:
    explicit ColorSwatcherPicker(QWidget *parent = nullptr);

    QRgb selectedColor() const { return m_selectedColor; }
    void setSelectedColor(QRgb color);

    QSize sizeHint() const override;

signals:
    // By the participant, also when it is the same colour again.
    void picked(QRgb color);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void openPalette();

    QRgb m_selectedColor = 0;
};

} // namespace palvant
