#pragma once

#include <QPushButton>

namespace palvant {

class ImageEX;
class Label;

// A container that is one button with all that lies in it: its children take no presses. A finger that slides
// off has called the press off.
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

// A row of the settings: a picture, what is set, and what it is set to.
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
