#pragma once

#include "platform/widgets/Button.h"

namespace palvant::mobile {

// The button that opens the menu of its view. It is hidden while the soft keyboard is open.
class SettingsButtonGroup : public Button {
    Q_OBJECT

public:
    explicit SettingsButtonGroup(QWidget *parent = nullptr);

private:
    void follow();
    void name();
};

} // namespace palvant::mobile
