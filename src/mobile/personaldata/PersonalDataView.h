#pragma once

#include "core/validation/ValidateManager.h"
#include "mobile/MenuView.h"

class QScrollArea;

namespace palvant {
class Button;
class Label;
} // namespace palvant

namespace palvant::personaldata {
class Profile;
}

namespace palvant::mobile {

// The participant's own profile, which has to be filled in before the room opens.
class PersonalDataView final : public MenuView {
    Q_OBJECT

public:
    PersonalDataView();

private:
    void createForm(QVBoxLayout *form);
    void setTexts();
    void savePersonalData();
    void showState();
    void showComplaint();

    const std::shared_ptr<personaldata::Profile> profile;
    QList<Validator> validators;
    QWidget *page;
    QScrollArea *scroll;
    Label *globalError, *rolesHeader;
    std::array<Button *, 2> save;
};

} // namespace palvant::mobile
