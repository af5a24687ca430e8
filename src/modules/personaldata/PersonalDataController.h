#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "lib/texts/LocaleEX.h"
#include "modules/personaldata/PersonalDataModel.h"

namespace palvant::personaldata {

// When the room loads, asks the server who the participant is, and lets them fill in their profile if the
// room wants that. Later it loads and saves profiles, and switches the language.
class PersonalDataController final : public Controller<PersonalDataModel> {
    Q_OBJECT

public:
    PersonalDataController();

    void getData() override;
    bool waitsForParticipant() const override;
    void leaveRoom() override;

    void showUserInfo(const QString &userId, const QString &tabType = {});
    void getPersonalDataPopup();
    // Sends the changed values. The server's objections then stand in the participant's own profile.
    void savePersonalData(const std::shared_ptr<Profile> &profile);
    void getHintPersonalData(const QString &userId, const ExtendedResponder &responder);

    void setLocale(const LocalePointer &locale, bool updateOnServer = false);

signals:
    // The participant's own profile is to be shown. At the start, the form stays open until the server has
    // accepted the profile; later the participant can close it.
    void profileOpened(const std::shared_ptr<palvant::personaldata::Profile> &profile, bool closable);
    void profileAccepted();
    // The profile of any participant is to be shown, only for reading.
    void userInfoOpened(const std::shared_ptr<palvant::personaldata::Profile> &profile, const QString &userId,
                        const QString &tabType);

private:
    void getPersonalData(std::function<void()> opened);
    void openStartForm();
    void setValidationResult(const Secret<QVariantList> &results);
    void switchLocale(const LocalePointer &locale);
    void localeChanged();

    bool m_isAsked = false; // whether getData() was called in this room
    // Counts the choices of a language. Only the last one takes effect, in whatever order the answers come.
    int m_localeChoice = 0;
};

} // namespace palvant::personaldata
