#pragma once

#include "platform/widgets/Button.h"

namespace palvant {

// A button that shows a picture alone, and says in its tip what it does. The keyboard reaches it by Tab; a
// click leaves the keyboard where it is.
class ButtonWithIcon : public Button {
    Q_OBJECT

public:
    explicit ButtonWithIcon(const QString &picture, const QString &tip = {}, QWidget *parent = nullptr,
                            const QString &styleName = "iconButton");

    // The tip is also the name of the button for screen readers.
    void setTip(const QString &tip);
};

// Adds something. A double click adds it once.
class AddButton final : public ButtonWithIcon {
    Q_OBJECT

public:
    explicit AddButton(const QString &tip = {}) : ButtonWithIcon("plus", tip) {}

protected:
    void mouseDoubleClickEvent(QMouseEvent *) override {}
};

// The same for a button that is on or off. It can have a picture for each state.
class ToggleButtonWithIcon : public ButtonWithIcon {
    Q_OBJECT

public:
    explicit ToggleButtonWithIcon(const QString &picture, const QString &tip = {}, QWidget *parent = nullptr);

    void setPictures(const QString &off, const QString &on);
    bool isSelected() const { return isChecked(); }
    void setSelected(bool selected) { setChecked(selected); }
};

} // namespace palvant
