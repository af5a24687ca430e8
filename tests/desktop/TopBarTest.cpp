#include "Meeting.h"
#include "desktop/polls/PollsList.h"
#include "desktop/resources/ResourceBlockView.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/model/PermissionVO.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/Button.h"
#include "support/Suite.h"

#include <QClipboard>
#include <QMenu>
#include <QPlainTextEdit>

using namespace palvant;
using permissions::PermissionVO;
using test::Meeting;

class TopBarTest final : public QObject {
    Q_OBJECT

private slots:
    void theOwnDevices() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        for (const QString device : {"Camera", "Microphone"}) {
            QVERIFY(meeting.press(device));
            QVERIFY(meeting.isLit(device));
            QVERIFY(meeting.press(device));
            QVERIFY(!meeting.isLit(device));
            QVERIFY(meeting.press(device));
            QTRY_COMPARE(device == "Camera" ? meeting.own().video : meeting.own().audio, "on");
        }
        meeting.room.permissions.grant("guest1", PermissionVO::CONFERENCE_MICROPHONE_PUBLISH, false);
        QTRY_COMPARE(meeting.own().audio, "off");
        QCOMPARE(meeting.own().video, "on");
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    void theSlashStaysUntilOthersHearTheParticipant() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.hold("record.setClientStreamInfo");
        QVERIFY(meeting.press("Microphone"));
        QVERIFY(meeting.room.waitFor("record.setClientStreamInfo"));
        const auto &button = *qobject_cast<Button *>(meeting.program.user.find("Microphone"));
        QVERIFY(button.isChecked());
        QCOMPARE(button.picture(), "mic_off");
        meeting.room.release("record.setClientStreamInfo");
        QTRY_COMPARE(button.picture(), "mic");
    }

    void talkWhilePressed() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.press("Microphone"));
        QVERIFY(meeting.press("Talk only while the microphone button is pressed"));
        QVERIFY(!meeting.isLit("Microphone"));
        QWindow *window = meeting.program.window().windowHandle();
        const QWidget *button = meeting.program.user.find("Microphone");
        const QPoint inside = button->mapTo(&meeting.program.window(), button->rect().center());
        const QPoint outside = inside + QPoint(0, 200);
        const auto isOpen = [] { return PVAPI::conferenceGetConferenceModel().askedAudio(); };
        QTest::mousePress(window, Qt::LeftButton, {}, inside);
        QVERIFY(isOpen());
        for (const QPoint &point : {outside, inside, outside}) {
            QTest::mouseMove(window, point);
            QVERIFY(isOpen());
        }
        QTest::mouseRelease(window, Qt::LeftButton, {}, outside);
        QVERIFY(!isOpen());
        QVERIFY(!meeting.isLit("Microphone"));
    }

    // The system asks the participant for the devices, and the participant clicks again before they answer.
    void whatIsClickedMeanwhileCounts() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::Phone &computer = meeting.program.computer;
        for (const auto access : {Device::Access::Camera, Device::Access::Microphone})
            computer.permissions[access] = Permission::Unknown;
        computer.answersAtOnce = false;
        const auto allow = [&] {
            for (auto &[access, permission] : computer.permissions)
                permission = Permission::Granted;
            while (computer.isAsking())
                computer.answer();
        };
        for (const bool isOn : {true, false, true, false}) {
            QVERIFY(meeting.press("Camera"));
            QVERIFY(computer.isAsking());
            QCOMPARE(meeting.isLit("Camera"), isOn);
        }
        allow();
        QTest::qWait(50);
        QVERIFY(!meeting.isLit("Camera"));
        QCOMPARE(meeting.own().video, "off");
    }

    void noDevice() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.program.computer.lenses.clear();
        const auto &model = PVAPI::conferenceGetConferenceModel();
        QVERIFY(meeting.press("Camera"));
        QVERIFY(meeting.program.user.sees("This computer has no camera."));
        QVERIFY(!model.canTranslateVideo);
        QVERIFY(meeting.press("OK"));
        QTRY_VERIFY(model.canTranslateVideo);
        QVERIFY(!meeting.isLit("Camera"));
    }

    void handAndEmotionShowWhatTheServerSays() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.hold("usersList.setUserParameter");
        QVERIFY(meeting.press("Raise your hand"));
        QVERIFY(meeting.room.waitFor("usersList.setUserParameter"));
        QVERIFY(!meeting.isLit("Raise your hand"));
        meeting.room.release("usersList.setUserParameter");
        QTRY_VERIFY(meeting.isLit("Raise your hand"));
        QVERIFY(meeting.press("Raise your hand"));
        QTRY_VERIFY(!meeting.isLit("Raise your hand"));

        auto *emotion = static_cast<Button *>(meeting.program.user.find("Emotion"));
        const QList<QAction *> entries = emotion->findChild<QMenu *>()->actions();
        for (const auto &[entry, code, picture] :
             {std::tuple(1, "1", "disagree"), {0, "0", "agree"}, {2, "2", "sad"}, {4, "", "emotion"}}) {
            entries[entry]->trigger();
            QTRY_COMPARE(meeting.own().emotion, code);
            QTRY_COMPARE(emotion->picture(), picture);
        }
    }

    void recording() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const QString button = "Record the meeting";
        QVERIFY(meeting.press(button));
        QTRY_VERIFY(meeting.isLit(button));
        QVERIFY(meeting.press(button));
        QVERIFY(meeting.press("Cancel"));
        QVERIFY(test::waitFor([&] { return meeting.program.user.find(button) != nullptr; }));
        QVERIFY(meeting.isLit(button));
        QVERIFY(meeting.press(button));
        QVERIFY(meeting.press("Stop recording"));
        QTRY_VERIFY(meeting.program.user.find(button) && !meeting.isLit(button));
    }

    void whatTheButtonsOpen() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const auto *panel = meeting.program.window().findChild<desktop::ResourceBlockView *>();
        const bool wasOpen = panel->isVisible();
        QVERIFY(meeting.press("Files and links"));
        QCOMPARE(panel->isVisible(), !wasOpen);
        QCOMPARE(meeting.isLit("Files and links"), !wasOpen);
        QVERIFY(meeting.press("Polls"));
        QVERIFY(test::waitFor([&] { return meeting.program.window().findChild<desktop::PollsList *>(); }));
    }

    void invitations_data() {
        QTest::addColumn<QString>("addresses");
        QTest::addColumn<QString>("expected"); // null: nothing is sent
        const auto row = [](const char *name, const QString &addresses, const QString &sent = {}) {
            QTest::newRow(name) << addresses << sent;
        };
        for (const QString asTyped : {"ann@example.org ; bob@example.org;", "ann@x.org;\nbob@x.org"})
            row(qPrintable(asTyped.simplified()), asTyped, asTyped);
        row("commas", " ann@x.org, bob@x.org,,\n", "ann@x.org;bob@x.org");
        row("lines", "ann@x.org\nbob@x.org\n", "ann@x.org;bob@x.org");
        row("names", "Anna Berg <ann@x.org>, \"Berg, Tom; \\\"T\\\"\" <tom@x.org>,\n <bob@x.org>;",
            "ann@x.org;tom@x.org;bob@x.org");
        row("names with commas alone", "Berg, Anna <ann@x.org>; Berg, Tom\n <tom@x.org>",
            "ann@x.org;tom@x.org");
        row("addresses as names", "ann@x.org <ann@x.org>, \"bob@x.org\" <bob@x.org>", "ann@x.org;bob@x.org");
        row("no address", "ann@example.org;bob");
        row("no address behind a comma", "Ann <ann@x.org>, bob");
        row("an open quotation", "\"Ann <ann@x.org>, Bob <bob@x.org>");
    }
    void invitations() {
        QFETCH(QString, addresses);
        QFETCH(QString, expected);
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.press("Invite people"));
        QVERIFY(meeting.press("Send the link for guests"));
        auto *list = qobject_cast<QPlainTextEdit *>(meeting.program.user.find("E-mail addresses"));
        QVERIFY(list);
        list->setPlainText(addresses);
        QVERIFY(meeting.press("Copy: Link"));
        QCOMPARE(QGuiApplication::clipboard()->text(), meeting.room.link());
        QVERIFY(meeting.press("Send"));
        if (!expected.isNull()) {
            const QVariantList sent = meeting.room.waitFor("usersList.inviteUsers").arguments;
            QCOMPARE(sent, QVariantList{QVariant(QVariantList{"sendLinks", expected})});
            QVERIFY(meeting.program.user.sees("The invitations are on their way."));
        } else {
            QVERIFY(meeting.program.user.sees("is not an e-mail address"));
            QCOMPARE(list->toPlainText(), addresses);
            QVERIFY(meeting.room.commands().filter("inviteUsers").isEmpty());
        }
    }

    void anEmptyListInvitesNobody() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.press("Invite people"));
        QVERIFY(meeting.press("Copy: Link"));
        QVERIFY(meeting.press("Send"));
        QCOMPARE(QApplication::focusWidget(), meeting.program.user.find("E-mail addresses"));
        QVERIFY(!meeting.program.user.sees("The invitations are on their way."));
    }

    void invitationsInAnotherLanguage() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.press("Invite people"));
        QVERIFY(meeting.press("Send the link for guests"));
        test::User &user = meeting.program.user;
        static_cast<QPlainTextEdit *>(user.find("E-mail addresses"))->setPlainText("ann@example.org");
        const auto choose = [](const QString &language) {
            PVAPI::personalDataSetLocale(FlexLocalizer::instance().getLocaleByIDName(language), true);
        };
        choose("ru");
        QTRY_VERIFY(user.find("Адреса эл. почты"));
        QVERIFY(user.sees("ann@example.org") && user.sees("Приглашение") && !user.sees("Send"));
        QVERIFY(meeting.isLit("Послать ссылку для гостей"));
        choose("en");
        QTRY_VERIFY(user.find("E-mail addresses"));
    }

    void theConnectionIsMeasuredWhileItIsShown() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::User &user = meeting.program.user;
        const auto press = [&] { return meeting.press("Connection quality"); };
        QVERIFY(press());
        QTRY_VERIFY(user.sees("Good") || user.sees("Fair") || user.sees("Poor"));
        QVERIFY(press()); // a second press opens no second panel and starts no further requests
        const auto requests = meeting.room.portal.requests().size();
        QVERIFY(meeting.press("Close"));
        QTRY_VERIFY(!meeting.isLit("Connection quality"));
        QCOMPARE(meeting.room.portal.requests().size(), requests);
        meeting.room.portal.files["/"] = room::Portal::Reply::hangUp();
        QVERIFY(press());
        QTRY_VERIFY(user.sees("Poor"));
        QTest::keyClick(meeting.program.window().windowHandle(), Qt::Key_Escape);
        QTRY_VERIFY(!meeting.isLit("Connection quality"));
    }

    void escapeCancelsOnlyWhatTheParticipantHasBegun() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const auto question = [&] { return meeting.program.window().findChild<AlertEX *>(); };
        const auto escape = [&] {
            QCoreApplication::processEvents();
            QTest::keyClick(meeting.program.window().windowHandle(), Qt::Key_Escape);
        };
        QVERIFY(meeting.press("Leave the meeting"));
        QTRY_VERIFY(question() && question()->isOpen());
        escape();
        QTRY_VERIFY(!question());
        meeting.room.conference.force("anna", meeting.own().id, "forceCameraStart");
        QTRY_VERIFY(question() && question()->isOpen());
        escape();
        QVERIFY(question()->isOpen());
    }

    void leaving_data() {
        QTest::addColumn<bool>("answers");
        QTest::newRow("the server ends it") << true;
        QTest::newRow("the server is silent") << false;
    }
    void leaving() {
        QFETCH(bool, answers);
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.press("Microphone"));
        QTRY_COMPARE(meeting.own().audio, "on");
        if (!answers)
            meeting.room.hold("controlPanel.leaveConference");
        QVERIFY(meeting.press("Leave the meeting"));
        QVERIFY(meeting.press("OK"));
        QVERIFY(!PVAPI::conferenceGetConferenceModel().askedAudio);
        QTRY_VERIFY(meeting.program.user.sees("You have left the meeting"));
    }
};

PALVANT_SUITE(TopBarTest)
#include "TopBarTest.moc"
