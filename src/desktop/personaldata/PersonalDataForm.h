#pragma once

#include "core/validation/ValidateManager.h"

#include <QWidget>

namespace palvant {
class Button;
class Label;
} // namespace palvant

namespace palvant::personaldata {
class Profile;
}

namespace palvant::desktop {

// A profile to fill in, or to read. It saves what has changed, and shows what the server says of it.
class PersonalDataForm final : public QWidget {
    Q_OBJECT

public:
    enum Place {
        StartScreen, // with the choice of a role and of a language
        Window,      // can be cancelled
        UserInfo     // of somebody else, which nobody edits
    };

    PersonalDataForm(const std::shared_ptr<personaldata::Profile> &profile, Place place);

    Button *const submit;

signals:
    void cancelled();

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    QWidget *createForm();
    QWidget *createLocales();
    void save();
    void showState();

    const std::shared_ptr<personaldata::Profile> profileModel;
    const Place m_place;
    QList<Validator> validators;
    Label *const warning;
    Label *const globalError;
};

} // namespace palvant::desktop
