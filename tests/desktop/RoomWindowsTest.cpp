#include "Meeting.h"
#include "desktop/PopupManager.h"
#include "desktop/conference/AddUserStream.h"
#include "desktop/controlpanel/InvitationView.h"
#include "desktop/resources/AddLinkPopup.h"
#include "desktop/resources/ImagesPopupView.h"
#include "desktop/resources/RenameResourcePopup.h"
#include "desktop/resources/ResourceActions.h"
#include "desktop/share/AddUserDesktop.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/PopUpLayer.h"
#include "room/Wire.h"
#include "support/EnglishTexts.h"
#include "support/Suite.h"

using namespace palvant;
using room::ModuleWindow;

namespace {

struct Meeting : test::Meeting {
    using test::Meeting::Meeting;

    // Waits until the program has got all calls that the server made before.
    void settle() {
        const QString mark = QString::number(++marks);
        room.call("controlPanel", "setRoomName", {mark});
        QTRY_COMPARE(program.window().windowTitle(), mark);
    }

    int marks = 0;
};

} // namespace

class RoomWindowsTest : public QObject {
    Q_OBJECT

private slots:
    // All windows and dialogs are open that can be open while the participant switches the language.
    void everythingSpeaksTheOtherLanguage() {
        Meeting meeting;
        meeting.room.share.add({.type = room::Area::WHITEBOARD, .id = "board"});
        meeting.room.controlPanel.add({.name = "pollWindow", .uid = "poll"});
        QVERIFY(meeting.program.waitForRoom());
        const auto open = [](auto make) { desktop::PopupManager::getInstance().showView(make); };
        QTemporaryFile file(QDir::tempPath() + "/XXXXXX.doc");
        QVERIFY(file.open() && file.write("text") && file.flush());
        desktop::addFile(file.fileName(), true);
        open([] { return new desktop::AddLinkPopup(true); });
        open([] { return new desktop::ImagesPopupView; });
        open([] {
            const auto resource = std::make_shared<resources::ResourceVO>();
            resource->fileName = "a.doc";
            return new desktop::RenameResourcePopup(resource);
        });
        desktop::InvitationView::getInvitation();
        desktop::AddUserStream::showFor(conference::TranslationVO());
        desktop::AddUserDesktop::showFor(std::make_shared<share::DesktopShareArea>());
        PVAPI::showRolesManagement();
        PVAPI::showUserPermissions("guest1");
        QVERIFY(meeting.program.user.press("Connection quality"));
        test::type(&meeting.program.window(), Qt::Key_L, Qt::ControlModifier | Qt::ShiftModifier);
        const auto dialogs = [] { return PopUpLayer::of()->popUps().size(); };
        QTRY_COMPARE(dialogs(), 11);

        const test::EnglishTexts english;
        PVAPI::personalDataSetLocale(FlexLocalizer::instance().getLocaleByIDName("ru"), true);
        QTRY_COMPARE(english.in(meeting.program.window()), "");
        QTRY_COMPARE(dialogs(), 11);
    }

    void followTheServerWheneverItSpeaks_data() {
        QTest::addColumn<QString>("held"); // the command that the room still waits for
        QTest::newRow("while the room loads") << "chat.getClientChats";
        QTest::newRow("in the room") << "";
    }
    void followTheServerWheneverItSpeaks() {
        QFETCH(QString, held);
        Meeting meeting;
        if (!held.isEmpty()) {
            meeting.room.hold(held);
            QVERIFY(meeting.room.waitFor(held));
        } else {
            QVERIFY(meeting.program.waitForRoom());
        }
        const auto call = [&](const QString &command, const QVariantList &arguments) {
            meeting.room.call("controlPanel", command, arguments);
        };
        call("createViews",
             {room::values(std::vector<ModuleWindow>{{.name = "pollWindow", .uid = "poll", .x = 10, .y = 20},
                                                     {.name = "crystalBall", .uid = "ball"}})});
        call("updateViewSettings", {room::values(ModuleWindow{.name = "chatView",
                                                              .hidden = true,
                                                              .uid = "w3",
                                                              .x = 1,
                                                              .y = 2,
                                                              .width = 30,
                                                              .height = 40})});
        call("removeViews", {QVariant(QVariantList{"w2", "nobody"})});
        // The end of this list is missing.
        call("createViews", {QVariant(QVariantList{2, "pollWindow", false, "other"})});
        meeting.settle();
        meeting.room.release(held);
        QVERIFY(meeting.program.waitForRoom());
        QStringList windows = meeting.program.windows();
        windows.sort();
        QCOMPARE(windows, QStringList({"poll 10,20 0,0", "w1 0,0 30,40", "w3 1,2 30,40-", "w4 30,0 70,100"}));

        // Windows that are missing in the next list are removed.
        call("setViewSettings", {room::values(std::vector<ModuleWindow>{
                                    {.name = "chatView", .uid = "w3", .width = 100, .height = 100},
                                    {.name = "conferenceView", .uid = "w1", .maximized = true}})});
        meeting.settle();
        QCOMPARE(meeting.program.windows(), QStringList({"w3 0,0 100,100", "w1 0,0 50,50+"}));
        call("setActiveViewSettings", {"w3"});
        meeting.settle();
        QCOMPARE(meeting.program.windows(), QStringList({"w1 0,0 50,50+", "w3 0,0 100,100"}));
    }

    // What the participant does, and what the server is told.
    void tellTheServer_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<QPoint>("by");
        QTest::addColumn<bool>("own"); // whether all participants arrange the windows for themselves
        QTest::addColumn<QStringList>("heard");
        const QString host = room::Permissions::HOST;
        const QString listener = room::Permissions::LISTENER;
        QTest::newRow("a drag") << host << QPoint(100, 60) << false << QStringList{"w1 10,10 30,40"};
        QTest::newRow("a press") << host << QPoint() << false << QStringList();
        QTest::newRow("of a listener") << listener << QPoint(100, 60) << false << QStringList();
        QTest::newRow("of a listener's own") << listener << QPoint(100, 60) << true << QStringList();
    }
    void tellTheServer() {
        QFETCH(QString, role);
        QFETCH(QPoint, by);
        QFETCH(bool, own);
        Meeting meeting(role);
        QVERIFY(meeting.program.waitForRoom());
        if (own)
            meeting.room.call("controlPanel", "changeSettingsParameter", {"asynchronization", "true"});
        ResizableWindowsContainer *area = meeting.program.podArea();
        QWidget &program = meeting.program.window();
        program.resize(program.size() + QSize(1000, 600) - area->size());
        meeting.settle();
        QTRY_VERIFY(test::isStill(program));
        area->snapping.snapToConteiner = area->snapping.snapToContent = false;
        QCOMPARE(area->size(), QSize(1000, 600));
        meeting.room.forget();

        QWindow *window = program.windowHandle();
        const QPoint title = area->mapTo(&program, QPoint(100, 14));
        QTest::mousePress(window, Qt::LeftButton, {}, title);
        for (int step = 1; step <= 4; ++step)
            QTest::mouseMove(window, title + by * step / 4);
        QTest::mouseRelease(window, Qt::LeftButton, {}, title + by);
        PVAPI::logOnServer("done");
        QVERIFY(meeting.room.waitFor("controlPanel.logOnServer").arguments == QVariantList{"done"});
        QStringList heard;
        for (const room::Command &command : meeting.room.journal()) {
            if (command.name != "controlPanel.updateViewSettings")
                continue;
            const QVariantList record = command.arguments.first().toList();
            heard << QString("%1 %2,%3 %4,%5")
                         .arg(record[2].toString(), record[4].toString(), record[5].toString(),
                              record[6].toString(), record[7].toString());
        }
        QTEST(heard, "heard");
        QCOMPARE(meeting.program.windows().contains("w1 10,10 30,40"), own || !heard.isEmpty());
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // The server sends each change back to its author, too. If the author has moved the window again
    // meanwhile, it must not jump back.
    void whatTheServerRepeatsThrowsNobodyBack() {
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        meeting.settle();
        const controlpanel::ViewSettingsPointer chat = PVAPI::controlPanelGetViewSettingsByName("chatView");
        meeting.room.hold("controlPanel.updateViewSettings");
        for (const int x : {10, 20, 30}) {
            chat->xPercent = x;
            PVAPI::changeViewSettingsOnServer(*chat);
            QVERIFY(meeting.room.waitFor("controlPanel.updateViewSettings").client);
        }
        QSignalSpy changed(chat.get(), &Record::fieldChanged);
        meeting.room.release("controlPanel.updateViewSettings");
        meeting.settle();
        QCOMPARE(changed.size(), 0);
        // A change by another participant still arrives.
        meeting.room.call("controlPanel", "updateViewSettings",
                          {room::values(ModuleWindow{.name = "chatView", .uid = "w3", .x = 5})});
        QTRY_COMPARE(chat->xPercent(), 5.);
    }

    void whatIsSharedComesToTheFront() {
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        const controlpanel::ViewSettingsPointer share =
            PVAPI::controlPanelGetViewSettingsByName("shareWindow");
        share->hidden = true;
        meeting.room.call("controlPanel", "setActiveViewSettings", {"w1"});
        meeting.settle();
        QCOMPARE(meeting.program.windows().last(), "w1 0,0 30,40");
        meeting.room.forget();
        share->hidden = false;
        share->toFront = true;
        QCOMPARE(meeting.room.waitFor("controlPanel.setActiveViewSettings").arguments, QVariantList{"w4"});
        QCOMPARE(meeting.program.windows().last(), "w4 30,0 70,100");
        share->toFront = true;
        QVERIFY(meeting.room.waitFor("controlPanel.setActiveViewSettings").client);
    }

    // A host has hidden the shared content by mistake.
    void anEmptyRoomSaysWhy_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<bool>("canShowIt");
        QTest::newRow("to a host") << room::Permissions::HOST << true;
        QTest::newRow("to a listener") << room::Permissions::LISTENER << false;
    }
    void anEmptyRoomSaysWhy() {
        QFETCH(QString, role);
        QFETCH(bool, canShowIt);
        Meeting meeting(role);
        test::User &user = meeting.program.user;
        QVERIFY(meeting.program.waitForRoom());
        meeting.settle();
        const QString notice = text("share", "labelContentHidden"), button = text("share", "btnShowContent");
        QVERIFY(!user.sees(notice));
        const ModuleWindow hidden{.name = "shareWindow",
                                  .hidden = true,
                                  .uid = "w4",
                                  .modelId = "s1",
                                  .x = 30,
                                  .width = 70,
                                  .height = 100};
        meeting.room.call("controlPanel", "updateViewSettings", {room::values(hidden)});
        QTRY_VERIFY(user.sees(notice));
        QCOMPARE(user.find(button) != nullptr, canShowIt);
        if (canShowIt) {
            user.press(button);
            QTRY_VERIFY(!user.sees(notice));
            QCOMPARE(meeting.program.windows().last(), "w4 30,0 70,100");
        }
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // A host has moved the chat over the shared content, and then somebody enters.
    void noWindowIsOutOfSight() {
        Meeting meeting;
        const std::vector<ModuleWindow> windows{
            {.name = "chatView", .uid = "chat", .x = 40, .y = 10, .width = 30, .height = 40},
            {.name = "usersListView", .uid = "users", .width = 30, .height = 40},
            {.name = "shareWindow", .uid = "share", .modelId = "s1", .x = 30, .width = 70, .height = 100}};
        meeting.room.answer("controlPanel.getViewSettings", room::values(windows));
        QVERIFY(meeting.program.waitForRoom());
        QCOMPARE(meeting.program.windows(),
                 QStringList({"users 0,0 30,40", "share 30,0 70,100", "chat 40,10 30,40"}));
    }

    // A host has maximized the shared content and started a poll, and then somebody enters.
    void onlyAPollLiesOverAMaximizedWindow() {
        Meeting meeting;
        const std::vector<ModuleWindow> windows{
            {.name = "pollWindow", .uid = "poll", .x = 40, .y = 10, .width = 30, .height = 40},
            {.name = "shareWindow", .uid = "share", .modelId = "s1", .x = 30, .maximized = true},
            {.name = "chatView", .uid = "chat", .width = 30, .height = 40}};
        meeting.room.answer("controlPanel.getViewSettings", room::values(windows));
        QVERIFY(meeting.program.waitForRoom());
        QStringList order;
        for (const QString &window : meeting.program.windows())
            order << window.section(' ', 0, 0);
        QCOMPARE(order, QStringList({"chat", "share", "poll"}));
    }

    // The close button only hides a window. If it were removed, the participant could not get it back.
    void aClosedWindowIsHidden() {
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        meeting.room.forget();
        static_cast<ResizableWindow *>(meeting.program.podArea()->resizebleWindows().first())->closeWindow();
        const QVariantList record =
            meeting.room.waitFor("controlPanel.updateViewSettings").arguments.first().toList();
        QCOMPARE(record.mid(0, 3), QVariantList({"conferenceView", true, "w1"}));
        QVERIFY(meeting.program.windows().contains("w1 0,0 30,40-"));
    }
};

PALVANT_SUITE(RoomWindowsTest)
#include "RoomWindowsTest.moc"
