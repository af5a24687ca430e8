#include "modules/personaldata/PersonalDataController.h"

#include "core/Const.h"
#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "core/session/TimeManager.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/personaldata/model/FieldValidationResult.h"
#include "platform/rtmp/Connection.h"

namespace palvant::personaldata {

namespace {

constexpr double ANNOUNCEMENT_DELAY = 100;

} // namespace

PersonalDataController::PersonalDataController()
    : Controller(ModulesNames::PERSONAL_DATA,
                 "org.zelvora.palvant.modules.personaldata.PersonalDataController",
                 std::make_shared<PersonalDataModel>()) {
    liveCallback("setValidationResult", &PersonalDataController::setValidationResult);
    StaticDispatcher::instance().subscribe(LocaleEvent::CHANGED, this,
                                           &PersonalDataController::localeChanged);
}

void PersonalDataController::getData() {
    m_isAsked = true;
    switch (PlayerType::type()) {
    case PlayerType::WEB:
    case PlayerType::MOBILE:
        remoteCall("getUserId", {}, [this](const QVariant &id) { model()->setUserId(id.toString()); });
        remoteCall("showProfile", {}, [this](const QVariant &isWanted) {
            if (isWanted.toBool())
                getPersonalData([this] { openStartForm(); });
            else
                model()->dataLoadingComplete();
        });
        break;
    case PlayerType::ONLINE_REPLAY:
    case PlayerType::OFFLINE_REPLAY:
        model()->setUserId("replay"); // an id that no recorded participant has
        model()->dataLoadingComplete();
        break;
    case PlayerType::SERVER_RECORD:
        model()->setUserId("record");
        model()->dataLoadingComplete();
        break;
    }
}

bool PersonalDataController::waitsForParticipant() const {
    const std::shared_ptr<Profile> profile = model()->myProfile;
    return profile && !profile->dataSent && !model()->dataLoaded;
}

void PersonalDataController::leaveRoom() {
    Controller::leaveRoom();
    m_isAsked = false;
}

void PersonalDataController::getPersonalData(std::function<void()> opened) {
    requestSecretRecords("getPersonalData", {}, [this, opened](ParamsReader &in) {
        model()->myProfile = in.readObject<Profile>();
        opened();
    });
}

// After a change of the language, the profile is asked for again. That answer may come when the profile has
// been accepted already: then no form opens.
void PersonalDataController::openStartForm() {
    if (!model()->dataLoaded)
        emit profileOpened(model()->myProfile, false);
}

void PersonalDataController::getPersonalDataPopup() {
    getPersonalData([this] { emit profileOpened(model()->myProfile, true); });
}

void PersonalDataController::showUserInfo(const QString &userId, const QString &tabType) {
    requestSecretRecords(
        "getPersonalDataById", {userId},
        [this, userId, tabType](ParamsReader &in) {
            emit userInfoOpened(in.readObject<Profile>(), userId, tabType);
        },
        [](const QVariant &answer) {
            // The server has answered, but there is no such profile.
            if (!answer.isValid())
                AlertEX::show({.message = text("personalData", "labelMyProfile"),
                               .title = text("alerts", "titleError"),
                               .comesByItself = true});
        });
}

void PersonalDataController::savePersonalData(const std::shared_ptr<Profile> &profile) {
    std::vector<std::shared_ptr<ProfileFieldValue>> changed;
    if (profile)
        changed = profile->changedValues();
    const std::shared_ptr<Profile> own = model()->myProfile;
    if (own)
        own->dataSent = true;
    // The server checks the profile, and calls setValidationResult with the result. If our call failed, no
    // result will come.
    remoteCall("setPersonalData", {secret(toArgument(changed))}, {}, [own](const QVariant &) {
        if (own)
            own->dataSent = false;
    });
}

void PersonalDataController::setValidationResult(const Secret<QVariantList> &list) {
    ParamsReader in(list);
    const auto results = in.readArray<FieldValidationResult>();
    const std::shared_ptr<Profile> profile = model()->myProfile;
    if (!profile)
        throw Error("There is no profile that was checked");

    QStringList others;
    for (const auto &result : results) {
        const auto field = profile->getFieldByName(result->fieldName);
        const auto value = profile->getValueByFieldName(result->fieldName);
        if (field && field->hasRow() && value)
            value->error = result->validationMessage;
        else
            others.append(result->validationMessage);
    }
    profile->globalError = others.join('\n');
    profile->dataSent = false;
    if (!results.empty())
        return;
    profile->verified = true;
    // The form closes first, since the next line may open the room at once.
    emit profileAccepted();
    model()->dataLoadingComplete();
}

void PersonalDataController::getHintPersonalData(const QString &userId, const ExtendedResponder &responder) {
    remoteCall("getHintPersonalData", {userId}, responder.result, responder.status);
}

void PersonalDataController::setLocale(const LocalePointer &locale, bool updateOnServer) {
    const auto switchTo = [this, locale, choice = ++m_localeChoice] {
        if (choice == m_localeChoice)
            switchLocale(locale);
    };
    if (locale->idName() == FlexLocalizer::instance().selectedLocale()->idName())
        return;
    const rtmp::Connection *connection = PVAPI::getNetConnection();
    updateOnServer = updateOnServer && connection && connection->isConnected();
    log.info("Changing user locale to {0}. Update on server={1}", locale->idName(), updateOnServer);
    if (!updateOnServer)
        return switchTo();
    // An answer without a value means that the server refuses the language. If the call itself has failed,
    // the language changes all the same.
    remoteCall(
        "setUserParameter", {"locale", locale->idName()}, [switchTo](const QVariant &) { switchTo(); },
        [switchTo](const QVariant &error) {
            if (error.isValid())
                switchTo();
        });
}

void PersonalDataController::switchLocale(const LocalePointer &locale) {
    FlexLocalizer::instance().setLocale(locale);
    Cookies::i().setCookies(Const::ROOM_COOKIES, "locale", locale->idName());
    TimeManager::instance().subscribe(
        this, [locale] { LocaleEvent(LocaleEvent::CHANGED, locale).dispatch(); }, ANNOUNCEMENT_DELAY);
}

// The participant is still filling in the profile: asks for it again, to get it in the new language.
void PersonalDataController::localeChanged() {
    if (m_isAsked && !model()->dataLoaded)
        getData();
}

} // namespace palvant::personaldata
