#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant::mobile {

// A pop-up beside the control that opens it. It closes when something else is pressed.
class Callout : public PopUp {
    Q_OBJECT

public:
    explicit Callout(QWidget *anchor);

    void updatePopUpPosition() override;

private:
    const QPointer<QWidget> m_anchor;
};

} // namespace palvant::mobile
