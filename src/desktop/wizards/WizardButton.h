#pragma once

#include "platform/widgets/Button.h"

namespace palvant::desktop {

// A tile that opens something: a picture, its name, and what it is good for.
class WizardButton final : public Button {
    Q_OBJECT

public:
    WizardButton(const QString &picture, const QString &title, const QString &info);

    QSize sizeHint() const override;
};

} // namespace palvant::desktop
