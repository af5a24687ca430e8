#pragma once

#include <QPushButton>

namespace palvant {

struct ButtonLook;

// A button in the look of its style name: "greenButton" is the next step, "greyButton" any other one,
// "borderlessButton" one in a bar. A button that shows a picture alone still needs an accessible name.
class Button : public QPushButton {
    Q_OBJECT

public:
    explicit Button(const QString &styleName, const QString &text = {}, QWidget *parent = nullptr);

    void setText(const QString &text);
    QString text() const;
    void setStyleName(const QString &name);
    void setPicture(const QString &name); // of assets/; empty: none
    QString picture() const { return pictureName; }
    // With a dot: there are new messages behind it.
    void setNewMessage(bool newMessage);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    int pictureSide() const;
    int widthAround(int textWidth) const;

    const ButtonLook *look = nullptr;
    QString m_styleName;
    QString pictureName;
    bool m_newMessage = false;
};

// A button that stays selected from one click to the next. In clicked(), isSelected() is the new state
// already.
class SimpleToggleButton : public Button {
    Q_OBJECT

public:
    explicit SimpleToggleButton(const QString &styleName = "blueButton", const QString &text = {},
                                QWidget *parent = nullptr);

    bool isSelected() const { return isChecked(); }
    void setSelected(bool selected) { setChecked(selected); }
};

} // namespace palvant
