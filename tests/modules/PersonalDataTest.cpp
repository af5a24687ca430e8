#include "core/Const.h"
#include "lib/store/Cookies.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/Participant.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/personaldata/model/NamedValue.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::personaldata;
using room::Room;
using test::Participant;

namespace {

std::shared_ptr<StringProfileFieldValue> textOf(const Profile &profile, const QString &name) {
    return std::dynamic_pointer_cast<StringProfileFieldValue>(profile.getValueByFieldName(name));
}

LocalePointer locale(const QString &name) {
    return FlexLocalizer::instance().getLocaleByIDName(name);
}

QString language() {
    return FlexLocalizer::instance().selectedLocale()->idName;
}

} // namespace

class PersonalDataTest final : public QObject {
    Q_OBJECT

private slots:
    void init() { QVERIFY(test::installTexts()); }

    void needsTheIdAndTheProfile_data() {
        QTest::addColumn<QString>("late");
        QTest::newRow("id last") << "personalData.getUserId";
        QTest::newRow("profile last") << "personalData.showProfile";
    }
    void needsTheIdAndTheProfile() {
        QFETCH(QString, late);
        Room room;
        room.hold(late);
        Participant participant(room);
        participant.enter();
        QVERIFY(room.waitFor("personalData.getUserId"));
        QVERIFY(room.waitFor("personalData.showProfile"));
        const PersonalDataModel &model = *participant.modules.personalData.model();
        QTRY_VERIFY(model.dataLoaded || !model.userId->isEmpty());
        QCOMPARE(participant.notices, QStringList{"SignInClosed"});
        room.release(late);
        QTRY_COMPARE(participant.notices, QStringList({"SignInClosed", "Room"}));
        QCOMPARE(ModelsFacade::getOwnUserId(), "guest1");
    }

    void opensTheRoomWhenTheProfileIsAccepted() {
        Room room;
        room.personalData.wantsProfile = true;
        room.usersList.add({.id = "7", .name = "Anna"});
        Participant participant(room);
        participant.enter();
        QTRY_COMPARE(participant.notices, QStringList({"SignInClosed", "ProfileOpened"}));
        const std::shared_ptr<Profile> profile = participant.modules.personalData.model()->myProfile;
        QCOMPARE(textOf(*profile, "name")->fieldValue(), "");

        textOf(*profile, "name")->fieldValue = "Anna";
        PVAPI::savePersonalData(profile);
        QVERIFY(profile->dataSent);
        QTRY_COMPARE(textOf(*profile, "name")->error(), "Somebody here has this name");
        QVERIFY(!profile->dataSent && !profile->verified);

        room.forget();
        textOf(*profile, "name")->fieldValue = "Anna-Maria";
        PVAPI::savePersonalData(profile);
        QTRY_COMPARE(participant.notices,
                     QStringList({"SignInClosed", "ProfileOpened", "ProfileAccepted", "Room"}));
        QVERIFY(profile->verified);
        // Only the changed value is sent.
        QCOMPARE(
            room.journal().front().arguments,
            QVariantList{QVariant(QVariantList{1, ProfileFieldValueType::STRING, "name", "Anna-Maria"})});
        QCOMPARE(room.complaints(), QStringList());
    }

    void showsWhatTheServerObjectsTo() {
        Room room;
        room.personalData.wantsProfile = true;
        Participant participant(room);
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("ProfileOpened"));
        const std::shared_ptr<Profile> profile = participant.modules.personalData.model()->myProfile;
        // The field "town" has no row in the form, and the profile has no field "shoe".
        room.answer("personalData.setPersonalData", [](const room::Command &command) {
            const QVariantList results{4,      "town", "Where?",    "email", "No address",
                                       "shoe", "Big",  "something", "Wrong"};
            command.client->call("personalData", "setValidationResult", {QVariant(results)});
            return QVariant();
        });
        PVAPI::savePersonalData(profile);
        QTRY_COMPARE(profile->globalError(), "Where?\nBig\nWrong");
        QCOMPARE(textOf(*profile, "email")->error(), "No address");
        QCOMPARE(textOf(*profile, "name")->error(), "");

        // If the server can't be reached, the participant can save again.
        room.fail("personalData.setPersonalData");
        PVAPI::savePersonalData(profile);
        QVERIFY(profile->dataSent);
        QTRY_VERIFY(!profile->dataSent);
        QVERIFY(!participant.notices.contains("ProfileAccepted"));
    }

    void faultyListsChangeNothing() {
        Room room;
        room.personalData.wantsProfile = true;
        Participant participant(room);
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("ProfileOpened"));
        const PersonalDataModel &model = *participant.modules.personalData.model();
        const std::shared_ptr<Profile> profile = model.myProfile;
        const QVariantList head{ProfileFieldType::INPUT, "name", "Name", true, true, true, "", "", 60};
        const QList<QVariantList> profiles{{},
                                           {1, "org.example.NewProfileField", "name"},
                                           QVariantList{2} + head,
                                           QVariantList{1} + head.mid(0, 8) + QVariantList{"60", 0},
                                           QVariantList{1} + head + QVariantList{1, "nothing"}};
        for (const QVariantList &list : profiles) {
            room.answer("personalData.getPersonalData", QVariant(list));
            PVAPI::showMyProfile();
        }
        room.answer("personalData.getPersonalData", QVariant());
        PVAPI::showMyProfile();
        profile->dataSent = true;
        for (const QVariantList &list :
             {QVariantList{3, "name", "Wrong"}, QVariantList{"name"}, QVariantList()})
            room.call("personalData", "setValidationResult", {QVariant(list)});
        // When this call has arrived, the ones before it have, too.
        room.call("authorization", "changeSettingsParameter", {"blockUsers", "true"});
        QTRY_VERIFY(participant.modules.authorization.model()->blockUsers);
        QCOMPARE(model.myProfile(), profile);
        QCOMPARE(textOf(*profile, "name")->error(), "");
        QVERIFY(profile->dataSent && !profile->verified && !model.dataLoaded);
    }

    void switchesTheLanguage_data() {
        QTest::addColumn<QString>("answer");
        QTest::addColumn<QString>("language");
        QTest::newRow("stored") << "yes"
                                << "ru";
        QTest::newRow("refused") << "no"
                                 << "en";
        QTest::newRow("out of order") << "failure"
                                      << "ru";
        QTest::newRow("taken back") << "late"
                                    << "en";
        QTest::newRow("without a room") << ""
                                        << "ru";
    }
    void switchesTheLanguage() {
        QFETCH(QString, answer);
        Room room;
        Participant participant(room);
        if (!answer.isEmpty()) {
            participant.enter();
            QTRY_VERIFY(participant.notices.contains("Room"));
        }
        room.forget();
        room.answer("personalData.setUserParameter", answer == "no" ? QVariant() : QVariant(true));
        if (answer == "failure")
            room.fail("personalData.setUserParameter");
        if (answer == "late")
            room.hold("personalData.setUserParameter");
        m_announced.clear();
        StaticDispatcher::instance().subscribe(LocaleEvent::CHANGED, this, &PersonalDataTest::note);
        PVAPI::personalDataSetLocale(locale("en"), true);
        PVAPI::personalDataSetLocale(locale("ru"), true);
        if (!answer.isEmpty()) {
            QCOMPARE(language(), "en");
            QCOMPARE(room.waitFor("personalData.setUserParameter").arguments, QVariantList({"locale", "ru"}));
        }
        if (answer == "late") {
            PVAPI::personalDataSetLocale(locale("en"), true);
            room.release("personalData.setUserParameter");
        }
        if (answer == "no" || answer == "late") {
            room.call("authorization", "changeSettingsParameter", {"blockUsers", "true"});
            QTRY_VERIFY(participant.modules.authorization.model()->blockUsers);
        } else {
            QTRY_COMPARE(m_announced, QStringList{"ru"});
            QCOMPARE(Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, "locale"), "ru");
        }
        QTEST(language(), "language");
        QCOMPARE(room.commands().size(), answer.isEmpty() ? 0 : 1);
    }

    void aProfileComesAgainInTheNewLanguage() {
        Room room;
        room.personalData.wantsProfile = true;
        Participant participant(room);
        participant.enter();
        QTRY_COMPARE(participant.notices, QStringList({"SignInClosed", "ProfileOpened"}));
        PVAPI::personalDataSetLocale(locale("ru"), true);
        QTRY_COMPARE(participant.notices, QStringList({"SignInClosed", "ProfileOpened", "ProfileOpened"}));
        QCOMPARE(participant.modules.personalData.model()->myProfile()->getFieldByName("name")->label(),
                 "Имя");

        // Outside of a room, a change of the language doesn't ask for the profile again.
        participant.leave();
        room.forget();
        PVAPI::personalDataSetLocale(locale("en"));
        m_announced.clear();
        StaticDispatcher::instance().subscribe(LocaleEvent::CHANGED, this, &PersonalDataTest::note);
        QTRY_COMPARE(m_announced, QStringList{"en"});
        QVERIFY(!participant.modules.personalData.model()->dataLoaded);
        QCOMPARE(room.commands(), QStringList());
    }

    void tellsOfOthers() {
        Room room;
        room.usersList.add({.id = "7", .name = "Anna"});
        Participant participant(room);
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        QStringList opened;
        connect(participant.modules.personalData.controller(), &PersonalDataController::userInfoOpened, this,
                [&](const auto &profile, const QString &userId, const QString &tabType) {
                    opened += {textOf(*profile, "name")->fieldValue(), userId, tabType};
                });
        PVAPI::showUserInfo("7", "note");
        QTRY_COMPARE(opened, QStringList({"Anna", "7", "note"}));

        QStringList hint;
        PVAPI::getHintPersonalData("7", ExtendedResponder([&](const QVariant &answer) {
                                       for (const auto &line :
                                            ParamsReader(answer.toList()).readArray<NamedValue>())
                                           hint.append(line->id);
                                   }));
        QTRY_COMPARE(hint, QStringList({"E-mail", "Town"}));

        for (const QVariant &none : {QVariant(), QVariant("no list")}) {
            room.answer("personalData.getPersonalDataById", none);
            PVAPI::showUserInfo("8");
            QTRY_COMPARE(participant.boxes().size(), 1);
            QCOMPARE(participant.boxes().first()->title(), "Error");
            participant.boxes().first()->close();
        }
        QCOMPARE(opened.size(), 3);
    }

private:
    void note(const LocaleEvent &event) { m_announced.append(event.locale->idName); }

    QStringList m_announced;
};

PALVANT_SUITE(PersonalDataTest)
#include "PersonalDataTest.moc"
