#pragma once

#include "platform/widgets/Button.h"

namespace palvant::mobile {

// Opens the menu of the view that it lies in, and makes room while the soft keyboard is up.
class SettingsButtonGroup : public Button {
    Q_OBJECT

public:
    explicit SettingsButtonGroup(QWidget *parent = nullptr);

private:
    void follow();
    void name();
};

} // namespace palvant::mobile
