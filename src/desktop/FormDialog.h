#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class Button;
}

namespace palvant::desktop {

// A dialog with fields to fill in, and with buttons to confirm and to cancel.
class FormDialog : public PopupGroupExtended {
    Q_OBJECT

public:
    // The title and all labels are keys in this bundle.
    FormDialog(const QString &bundle, const QString &title, const QString &okLabel);

protected:
    // Adds a field below the others.
    void add(QWidget *field);
    void add(const QString &label, QWidget *input);
    // Called when the participant has confirmed, before the dialog closes.
    virtual void confirm() = 0;

    Button *const okButton;

private:
    const QString m_bundle;
    QVBoxLayout *const m_fields;
};

} // namespace palvant::desktop
