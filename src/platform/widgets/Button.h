#pragma once

#include <QPushButton>

namespace palvant {

struct ButtonLook;

// A button. Its style name decides its look: "greenButton" for the next step, "borderlessButton" in a bar,
// "greyButton" for all others. A button that shows only a picture still needs an accessible name.
class Button : public QPushButton {
    Q_OBJECT

public:
    explicit Button(const QString &styleName, const QString &text = {}, QWidget *parent = nullptr);

    // A very long text is cut.
    void setText(const QString &text);
    QString text() const;
    void setStyleName(const QString &name);
    void setPicture(const QString &name); // a picture in assets/, or an empty text for no picture
    QString picture() const { return pictureName; }
    // Shows a dot on the button, which says that there are new messages.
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

// A button that one click selects, and the next click releases. When clicked() is emitted, isSelected()
// already returns the new state.
class SimpleToggleButton : public Button {
    Q_OBJECT

public:
    explicit SimpleToggleButton(const QString &styleName = "blueButton", const QString &text = {},
                                QWidget *parent = nullptr);

    bool isSelected() const { return isChecked(); }
    void setSelected(bool selected) { setChecked(selected); }
};

} // namespace palvant
