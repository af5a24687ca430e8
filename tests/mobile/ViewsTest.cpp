#include "Program.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/containers/ViewStackEX.h"
#include "mobile/GeneralView.h"
#include "mobile/PopUpSizeManager.h"
#include "mobile/SlidingBar.h"
#include "mobile/conference/ConferenceView.h"
#include "modules/conference/views/SimpleBroadcastingRenderer.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/phone/IdleTime.h"
#include "platform/widgets/phone/Navigator.h"
#include "room/Room.h"
#include "support/EnglishTexts.h"
#include "support/Suite.h"

using namespace palvant;

class ViewsTest : public QObject {
    Q_OBJECT

private slots:
    void anAddressIsTakenWhenItIsOne_data() {
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("stored"); // empty if the address is refused
        QTest::newRow("whole") << "https://a.example:81/m"
                               << "https://a.example:81/m";
        QTest::newRow("no scheme") << " a.example/m "
                                   << "http://a.example/m";
        QTest::newRow("number") << "[::1]:8080/m"
                                << "http://[::1]:8080/m";
        QTest::newRow("an invitation") << "zelpv://a.example/m/zelpv/12-34"
                                       << "http://a.example/m";
        QTest::newRow("an invitation without a scheme") << "a.example/m/zelpv/12-34"
                                                        << "http://a.example/m";
        QTest::newRow("nothing") << ""
                                 << "http://portal.invalid/m";
        QTest::newRow("no host") << "http:///m"
                                 << "";
        QTest::newRow("scheme alone") << "http://"
                                      << "";
        QTest::newRow("letters for a port") << "a.example:http/m"
                                            << "";
        QTest::newRow("no such port") << "a.example:65536"
                                      << "";
    }
    void anAddressIsTakenWhenItIsOne() {
        QFETCH(QString, typed);
        QFETCH(QString, stored);
        test::Program program;
        test::User &user = program.user;
        program.start();
        QVERIFY(user.press("Menu"));
        QVERIFY(user.press("Settings"));
        QVERIFY(user.press("Server address: http://portal.invalid/m"));
        QVERIFY(user.enter("Server address", typed));
        QVERIFY(user.press("OK"));
        if (stored.isEmpty()) {
            QTRY_VERIFY(user.sees("This address is incomplete"));
            QVERIFY(user.press("OK"));
            QVERIFY(user.press("Cancel"));
        }
        QTRY_VERIFY(user.sees("Privacy policy"));
        QCOMPARE(program.manager().settings.serverAddress(),
                 stored.isEmpty() ? "http://portal.invalid/m" : stored);
        QCOMPARE(program.manager().settings.userCode(), typed.endsWith("/12-34") ? "12-34" : "");
        QVERIFY(user.press("Back"));
        QTRY_VERIFY(user.sees("The code goes to " + QUrl(program.manager().settings.serverAddress()).host()));
        QTRY_COMPARE(user.sees("12-34"), typed.endsWith("/12-34"));
    }

    void withoutAnAddressItIsTheFirstQuestion() {
        room::Room room;
        test::Program program;
        test::User &user = program.user;
        program.manager().settings.serverAddress = QString();
        program.start();
        QVERIFY(user.press("Cancel"));
        QVERIFY(user.enter("Meeting code", room.portal.code));
        QVERIFY(user.press("Join"));
        QVERIFY(user.enter("Server address", "http://"));
        QVERIFY(user.press("OK"));
        QTRY_VERIFY(user.sees("This address is incomplete"));
        QVERIFY(user.press("OK"));
        QVERIFY(user.enter("Server address", room.portal.address()));
        QVERIFY(user.press("OK"));
        QCOMPARE(mobile::MobileSettings().serverAddress() + '/', room.portal.address());
        QTRY_VERIFY(user.sees("Participants")); // nobody has to press "Join" again
    }

    void anotherCameraStays() {
        test::Program program;
        test::User &user = program.user;
        program.phone.permissions[Device::Access::Camera] = Permission::Denied;
        program.start();
        program.manager().showSettings();
        QVERIFY(user.press("Camera: Not available"));
        QVERIFY(user.press("OK")); // the message box says how to allow the camera
        program.phone.permissions[Device::Access::Camera] = Permission::Granted;
        QVERIFY(user.press("Camera: Not available"));
        QVERIFY(user.press("Back camera"));
        QVERIFY(user.press("Camera: Back camera"));
        QCOMPARE(TranslationSettingsManager::instance().mobileCamera(), "back");
        QCOMPARE(mobile::MobileSettings().camera(), "back");
        program.phone.lenses.clear();
        QVERIFY(user.press("Cancel"));
        QVERIFY(user.press("Camera: Back camera"));
        QTRY_VERIFY(user.sees("This device has no camera"));
    }

    void anotherLanguageStays() {
        test::Program program;
        test::User &user = program.user;
        program.start();
        program.manager().showSettings();
        QVERIFY(user.press("Language: English"));
        QVERIFY(user.press("Русский"));
        QVERIFY(user.press("Язык: Русский"));
        QCOMPARE(QLineEdit::tr("&Copy"), "&Копировать");
        QVERIFY(user.press("English"));
        QVERIFY(user.press("Language: English"));
        QCOMPARE(mobile::MobileSettings().language(), "en");
    }

    void theWholeRoomSpeaksTheOtherLanguage() {
        room::Room room;
        room.share.add({.type = room::Area::WHITEBOARD, .id = "board"});
        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        for (const char *page : {"Participants", "Chat", "Content"})
            QVERIFY(user.press(page));
        const test::EnglishTexts english;
        program.manager().showSettings();
        QVERIFY(user.press("Language: English"));
        QVERIFY(user.press("Русский"));
        QTRY_COMPARE(english.in(program.window()), "");
    }

    void aNewSaveBeginsWithoutOldComplaints() {
        const auto field = std::make_shared<personaldata::InputProfileField>();
        field->visible = field->enabled = field->required = true;
        const auto profile = std::make_shared<personaldata::Profile>();
        profile->fields.append(field);
        profile->values.append(std::make_shared<personaldata::StringProfileFieldValue>());
        profile->globalError = "No more people from Northern Ltd";
        test::Program program;
        program.start();
        program.modules.personalData.model()->myProfile = profile;
        emit program.modules.personalData.controller()->profileOpened(profile, false);
        QTRY_VERIFY(program.user.sees("Northern Ltd"));
        QVERIFY(program.user.press("Save"));
        QTRY_VERIFY(program.user.sees("Please fill in this field"));
        QVERIFY(!program.user.sees("Northern Ltd"));
    }

    void complaintsComeIntoSight() {
        const auto profile = std::make_shared<personaldata::Profile>();
        for (const char *name : {"Name", "Town", "Street", "Telephone", "Company", "Post"}) {
            const auto field = std::make_shared<personaldata::InputProfileField>();
            field->name = field->label = name;
            field->visible = field->enabled = true;
            const auto value = std::make_shared<personaldata::StringProfileFieldValue>();
            value->fieldName = name;
            profile->fields.append(field);
            profile->values.append(value);
        }
        test::Program program;
        program.start();
        program.modules.personalData.model()->myProfile = profile;
        emit program.modules.personalData.controller()->profileOpened(profile, false);
        QTRY_VERIFY(program.user.find("Post"));
        const auto isInSight = [&](const QString &name) {
            const QWidget *line = program.user.find(name);
            return line->visibleRegion().boundingRect() == line->rect();
        };
        QVERIFY(isInSight("Name") && !isInSight("Post"));
        profile->dataSent = true;
        profile->values.last()->error = "There is no such post";
        profile->dataSent = false;
        QTRY_VERIFY(isInSight("Post") && !isInSight("Name"));
        profile->dataSent = true;
        profile->globalError = "No more people from Northern Ltd";
        profile->dataSent = false;
        QTRY_VERIFY(isInSight("Name") && !isInSight("Post"));
    }

    // With a real keyboard, the first input has the focus at once, so everything can be done by keyboard.
    void theKeyboardAloneLeadsIntoARoom() {
        room::Room room;
        room.authorization.setPassword("sesame");
        room.personalData.wantsProfile = true;
        test::Program program;
        test::User &user = program.user;
        program.phone.hasKeys = true;
        program.manager().settings.serverAddress = QString();
        program.start();
        const auto enter = [&](const QString &text) {
            const bool isTyped = user.type(text);
            test::type(&program.window(), Qt::Key_Return);
            return isTyped;
        };
        QVERIFY(enter(room.portal.address()));
        QVERIFY(enter("428"));
        QTRY_VERIFY(user.sees("There is no meeting with this code"));
        test::type(&program.window(), Qt::Key_Return);
        QVERIFY(enter(room.portal.code));
        QTRY_VERIFY(user.sees("Meeting password"));
        QVERIFY(enter("simsalabim"));
        QTRY_VERIFY(user.sees("The event password you entered is not valid"));
        test::type(&program.window(), Qt::Key_Return);
        QVERIFY(enter("sesame"));
        QTRY_VERIFY(user.sees("My profile"));
        QVERIFY(user.type("Grace"));
        for (int i = 0; i < 10 && !user.find("Save")->hasFocus(); ++i)
            test::type(&program.window(), Qt::Key_Tab);
        test::type(&program.window(), Qt::Key_Return);
        QTRY_VERIFY(user.sees("Participants"));
        for (const auto key : {Qt::Key_Tab, Qt::Key_Right})
            test::type(&program.window(), key);
        QTRY_VERIFY(user.find("Send"));
    }

    void aLinkInPlaceOfTheCodeLeadsIntoItsRoom() {
        room::Room room;
        test::Program program;
        program.start();
        QVERIFY(program.user.enter("Meeting code", room.link() + ' '));
        QVERIFY(program.user.press("Join"));
        QTRY_VERIFY(program.user.sees("Participants"));
        QCOMPARE(program.manager().settings.userCode(), room.portal.code);
    }

    void aTapConnectsWhenTheKeyboardHasGone() {
        room::Portal portal;
        test::Program program;
        program.manager().settings.serverAddress = portal.address();
        program.start();
        QVERIFY(program.user.enter("Meeting code", "123"));
        program.phone.showKeyboard();
        QVERIFY(program.manager().usingKeyboard());
        QVERIFY(!program.user.find("Menu"));
        QVERIFY(program.user.press("Join"));
        QVERIFY(!program.manager().usingKeyboard());
        QTRY_COMPARE(portal.requests().size(), 1u);
        QTRY_VERIFY(program.user.sees("There is no meeting with this code"));
        QVERIFY(program.user.press("OK"));
        portal.next(room::Portal::Reply::error("somethingNew"));
        QVERIFY(program.user.press("Join"));
        QTRY_VERIFY(program.user.sees("The server did not answer properly"));
    }

    void theBarMakesRoomWhileNobodyTouchesAnything() {
        test::Program program;
        program.start();
        auto *view = new mobile::GeneralView;
        program.manager().navigator()->pushView(view);
        const auto bar = [&] { return view->findChild<mobile::SlidingBar *>()->height() > 0; };
        auto *idle = view->findChild<IdleTime *>();
        const auto wait = [&](int ticks) {
            for (; ticks > 0; --ticks)
                idle->tick();
        };
        wait(39);
        QVERIFY(bar());
        wait(1);
        QTRY_VERIFY(!bar());
        test::tap(view);
        wait(1);
        QTRY_VERIFY(bar());

        program.phone.showKeyboard();
        QVERIFY(!bar());
        test::tap(view);
        wait(1);
        QVERIFY(!bar());
        program.phone.hideKeyboard();
        wait(1);
        QTRY_VERIFY(bar());
    }

    // Some phones make the window smaller when their soft keyboard opens, and say nothing of it.
    void typedTextStaysInSightAboveASoftKeyboard() {
        const QSize upright(360, 648), sideways(720, 78);
        const auto isReadable = [](const QWidget *control) {
            const QRect seen = control->visibleRegion().boundingRect();
            return seen.width() == control->width() && seen.height() > dp(theme::touch) * 3 / 4;
        };
        test::Program program;
        program.start();
        auto *code = program.window().findChild<RoundedTextInput *>();
        code->setFocus();
        for (const QSize &size : {upright, sideways}) {
            program.window().resize(size);
            QTRY_VERIFY(isReadable(code) && isReadable(program.user.find("Join")));
        }

        auto *view = new mobile::GeneralView;
        program.manager().navigator()->pushView(view);
        program.window().resize(upright);
        QVERIFY(program.user.press("Chat"));
        program.window().resize(sideways);
        view->findChild<IdleTime *>()->tick();
        QTRY_VERIFY(isReadable(view->findChild<TextAreaExtended *>()));
    }

    // Otherwise a tap could hit something that has just moved under the finger.
    void nothingMovesWhileSomethingIsPressed_data() {
        QTest::addColumn<bool>("isFinger");
        QTest::newRow("finger") << true;
        QTest::newRow("mouse") << false;
    }
    void nothingMovesWhileSomethingIsPressed() {
        QFETCH(bool, isFinger);
        test::Program program;
        program.start();
        ModelsFacade::getOwnPermissionByName(permissions::PermissionVO::CHAT_WRITE)->value = true;
        auto *view = new mobile::GeneralView;
        program.manager().navigator()->pushView(view);
        QVERIFY(program.user.press("Chat"));
        auto *idle = view->findChild<IdleTime *>();
        const auto bar = [&] { return view->findChild<mobile::SlidingBar *>()->height(); };
        const int whole = bar();
        for (int i = 0; i < 40; ++i)
            idle->tick();
        QTRY_COMPARE(bar(), 0);
        auto *send = qobject_cast<QAbstractButton *>(program.user.find("Send"));
        QSignalSpy clicks(send, &QAbstractButton::clicked);

        QWindow *window = program.window().windowHandle();
        const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
        const auto press = [&](const QPoint &place) {
            if (isFinger)
                QTest::touchEvent(window, finger.get()).press(0, place);
            else
                QTest::mousePress(window, Qt::LeftButton, {}, place);
        };
        const auto release = [&](const QPoint &place) {
            if (isFinger)
                QTest::touchEvent(window, finger.get()).release(0, place);
            else
                QTest::mouseRelease(window, Qt::LeftButton, {}, place);
        };
        const QPoint place = send->mapTo(&program.window(), send->rect().center());
        press(place);
        idle->tick();
        QVERIFY(!QTest::qWaitFor([&] { return bar() > 0; }, 150));
        release(place);
        QCOMPARE(clicks.size(), 1);

        // The bar also stops on its way back.
        QTRY_VERIFY(bar() > 0);
        press({5, 180});
        const int held = bar();
        QVERIFY(held < whole);
        QVERIFY(!QTest::qWaitFor([&] { return bar() != held; }, 100));
        release({5, 180});
        QTRY_COMPARE(bar(), whole);
    }

    void nobodyHearsWhatTheSplashScreenCovers() {
        test::Program program;
        QTRY_VERIFY(program.manager().navigator()->activeView());
        QCoreApplication::processEvents();
        QVERIFY(!program.user.sees("Join") && !program.user.sees("Meeting code"));
        QVERIFY(!program.manager().navigator()->isAncestorOf(QApplication::focusWidget()));
        program.start();
        QVERIFY(program.user.sees("Join"));
    }

    void sharingShowsWhatIsShared() {
        test::Program program;
        program.start();
        auto *view = new mobile::GeneralView;
        program.manager().navigator()->pushView(view);
        auto *pages = view->findChild<ViewStackEX *>();
        QTRY_COMPARE(pages->selectedIndex(), 0);
        QVERIFY(program.user.press("Chat"));
        QTRY_COMPARE(pages->selectedIndex(), 1);
        emit program.modules.share.controller()->shared();
        QTRY_COMPARE(pages->selectedIndex(), 0);
    }

    void facesAreBesideThePageOrBelowIt() {
        test::Program program;
        program.start();
        auto *view = new mobile::GeneralView;
        program.manager().navigator()->pushView(view);
        const auto window = std::make_shared<conference::TranslationVO>();
        window->streamId = window->userId = "anna";
        program.modules.conference.model()->addWindows({window});
        QVERIFY(program.user.press("Chat"));
        const QWidget *page = view->findChild<ViewStackEX *>(),
                      *faces = view->findChild<mobile::ConferenceView *>();
        program.window().resize(360, 640);
        QTRY_VERIFY(faces->isVisible() && faces->y() > page->geometry().bottom());
        // When the bars slide away, the page gets their room, and the faces don't move.
        const QWidget *face = faces->findChild<conference::SimpleBroadcastingRenderer *>();
        const auto place = [&] { return QRect(face->mapTo(view, QPoint()), face->size()); };
        const QRect before = place();
        for (int i = 0; i < 40; ++i)
            view->findChild<IdleTime *>()->tick();
        QTRY_COMPARE(page->y(), 0);
        QCOMPARE(place(), before);
        program.window().resize(640, 360);
        QTRY_VERIFY(faces->x() > page->geometry().right());
    }

    void popUpsAreSquares() {
        using mobile::PopUpSizeManager;
        QCOMPARE(PopUpSizeManager::getPercentageSquare(800, 480, 80), QRect(0, 0, 384, 384));
        QCOMPARE(PopUpSizeManager::getPercentageSquare(800, 480, -5), QRect(0, 0, 480, 480));
    }
};

PALVANT_SUITE(ViewsTest)
#include "ViewsTest.moc"
