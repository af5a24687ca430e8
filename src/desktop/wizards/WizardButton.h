#pragma once

#include "platform/widgets/Button.h"

namespace palvant::desktop {

// A large button with a picture, a name and a short explanation.
class WizardButton final : public Button {
    Q_OBJECT

public:
    WizardButton(const QString &picture, const QString &title, const QString &info);

    QSize sizeHint() const override;
};

} // namespace palvant::desktop
