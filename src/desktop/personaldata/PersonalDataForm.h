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

// A form to fill in a profile, or to read it. It saves the changed values, and shows the server's objections.
class PersonalDataForm final : public QWidget {
    Q_OBJECT

public:
    enum Place {
        StartScreen, // also offers the roles and the languages
        Window,      // has a button to cancel
        UserInfo     // shows another participant's profile, only for reading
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
