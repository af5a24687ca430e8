#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "lib/texts/LocaleEX.h"
#include "modules/personaldata/PersonalDataModel.h"

namespace palvant::personaldata {

// Learns who the participant is, and has them fill in their profile where the room wants that. Later it
// serves the profiles, and the choice of a language.
class PersonalDataController final : public Controller<PersonalDataModel> {
    Q_OBJECT

public:
    PersonalDataController();

    void getData() override;
    bool waitsForParticipant() const override;
    void leaveRoom() override;

    void showUserInfo(const QString &userId, const QString &tabType = {});
    void getPersonalDataPopup();
    // Sends what has changed. What the server says of it stands in the own profile.
    void savePersonalData(const std::shared_ptr<Profile> &profile);
    void getHintPersonalData(const QString &userId, const ExtendedResponder &responder);

    void setLocale(const LocalePointer &locale, bool updateOnServer = false);

signals:
    // The own profile is to be shown: at the start, until it is accepted, or, closable, later on.
    void profileOpened(const std::shared_ptr<palvant::personaldata::Profile> &profile, bool closable);
    void profileAccepted();
    // The same for another participant's, which is not to be edited.
    void userInfoOpened(const std::shared_ptr<palvant::personaldata::Profile> &profile, const QString &userId,
                        const QString &tabType);

private:
    void getPersonalData(std::function<void()> opened);
    void openStartForm();
    void setValidationResult(const Secret<QVariantList> &results);
    void switchLocale(const LocalePointer &locale);
    void localeChanged();

    bool m_isAsked = false; // for the first data of this room
    int m_localeChoice = 0; // the last one counts, not the last one that the server has answered
};

} // namespace palvant::personaldata
