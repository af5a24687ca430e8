#pragma once

#include <QPushButton>

namespace palvant {

class ImageEX;
class Label;

// A container that is a button as a whole: a press on one of its children is a press on the container. If the
// finger slides off before it lets go, nothing is pressed.
class ClickableContainer : public QPushButton {
    Q_OBJECT

public:
    explicit ClickableContainer(QWidget *parent = nullptr);

    QSize sizeHint() const override { return QWidget::sizeHint(); }
    QSize minimumSizeHint() const override { return QWidget::minimumSizeHint(); }

protected:
    void childEvent(QChildEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
};

// A row of the settings: a picture, the name of the setting, and its value.
class SettingsRow : public ClickableContainer {
    Q_OBJECT

public:
    explicit SettingsRow(const QString &picture, QWidget *parent = nullptr);

    void setTitle(const QString &title);
    void setValue(const QString &value);
    QString value() const;

private:
    void tell();

    Label *title;
    Label *valueLabel;
};

} // namespace palvant
