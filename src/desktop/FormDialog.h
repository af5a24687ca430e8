#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class Button;
}

namespace palvant::desktop {

// A dialog with something to fill in, and buttons to confirm it or to leave it.
class FormDialog : public PopupGroupExtended {
    Q_OBJECT

public:
    // The texts are keys of the bundle, as the labels are.
    FormDialog(const QString &bundle, const QString &title, const QString &okLabel);

protected:
    // Below the ones before.
    void add(QWidget *field);
    void add(const QString &label, QWidget *input);
    // Before it closes.
    virtual void confirm() = 0;

    Button *const okButton;

private:
    const QString m_bundle;
    QVBoxLayout *const m_fields;
};

} // namespace palvant::desktop
