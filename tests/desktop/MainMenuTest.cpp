#include "Meeting.h"
#include "desktop/controlpanel/ControlPanelView.h"
#include "desktop/controlpanel/HorizontalMainMenu.h"
#include "desktop/controlpanel/LayoutItemMenu.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/model/PermissionVO.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/ShareWindowVO.h"
#include "support/Suite.h"

#include <QMenu>

using namespace palvant;
using permissions::PermissionVO;
using test::Meeting;

namespace {

// The labels of the visible entries, also of those in submenus.
QStringList visible(const QList<QAction *> &entries) {
    QStringList all;
    for (const QAction *entry : entries) {
        if (!entry->isVisible() || entry->isSeparator())
            continue;
        all << entry->text();
        if (entry->menu())
            all << visible(entry->menu()->actions());
    }
    return all;
}

QAction *find(const QList<QAction *> &entries, const QString &label) {
    for (QAction *entry : entries) {
        if (entry->text() == label)
            return entry;
        if (QAction *found = entry->menu() ? find(entry->menu()->actions(), label) : nullptr)
            return found;
    }
    return nullptr;
}

class Host : public Meeting {
public:
    Host() { room.share.add({.type = room::Area::CHOICE, .id = "a1"}); }

    bool enter() { return Meeting::enter() && (open(), true); }

    desktop::HorizontalMainMenu *bar() { return program.window().findChild<desktop::HorizontalMainMenu *>(); }
    // Fills all menus, as they are when they open.
    void open() {
        for (const QAction *title : bar()->actions())
            emit title->menu()->aboutToShow();
    }
    QAction *entry(const QString &label) { return find(bar()->actions(), label); }
    void choose(const QString &label) {
        open();
        QVERIFY2(entry(label), qPrintable(label));
        entry(label)->trigger();
    }
    QStringList seen() {
        QStringList all = visible(bar()->actions());
        for (auto *button :
             program.window().findChild<desktop::ControlPanelView *>()->findChildren<QAbstractButton *>()) {
            if (button->isVisible())
                all << button->accessibleName();
        }
        return all;
    }
    controlpanel::ControlPanelModel &model() { return *program.modules.controlPanel.model(); }
};

} // namespace

class MainMenuTest final : public QObject {
    Q_OBJECT

private slots:
    void whoSeesWhat_data() {
        QTest::addColumn<QStringList>("rights");
        QTest::addColumn<QStringList>("hidden");
        const QString room = PermissionVO::ROOM_ADMINISTRATION, layout = PermissionVO::LAYOUT_MANAGEMENT,
                      share = PermissionVO::SHARE_ADMINISTRATION;
        const QStringList meeting{"Meeting",
                                  "Roles and rights...",
                                  "Invite people...",
                                  "Check who is here...",
                                  "Polls...",
                                  "Let no more members in",
                                  "Let no more guests in",
                                  "Everybody arranges their own windows",
                                  "Record the meeting",
                                  "Polls",
                                  "Invite people",
                                  "First steps"};
        QTest::newRow("camera") << QStringList{PermissionVO::CONFERENCE_CAMERA_PUBLISH}
                                << QStringList{"Camera"};
        QTest::newRow("microphone") << QStringList{PermissionVO::CONFERENCE_MICROPHONE_PUBLISH}
                                    << QStringList{"Microphone",
                                                   "Talk only while the microphone button is pressed",
                                                   "Microphone volume"};
        QTest::newRow("room") << QStringList{room} << meeting;
        QTest::newRow("layout") << QStringList{layout} << QStringList();
        QTest::newRow("shared windows") << QStringList{share} << QStringList{"New window", "Close"};
        QTest::newRow("all windows") << QStringList{share, layout}
                                     << QStringList{"New window", "Close", "Hide"};
    }
    void whoSeesWhat() {
        QFETCH(QStringList, rights);
        QFETCH(QStringList, hidden);
        Host host;
        QVERIFY(host.enter());
        const QStringList all = host.seen();
        const auto missing = [&] {
            QStringList left = all;
            for (const QString &one : host.seen())
                left.removeOne(one);
            return left;
        };
        for (const QString &right : rights)
            host.room.permissions.grant("guest1", right, false);
        QTRY_COMPARE(missing(), hidden);
        for (const QString &right : rights)
            host.room.permissions.grant("guest1", right, true);
        QTRY_COMPARE(missing(), QStringList());
    }

    // A participant who may neither manage the room nor arrange windows doesn't see the menu.
    void viewForWhoeverMayArrange() {
        Host host;
        QVERIFY(host.enter());
        host.room.permissions.grant("guest1", PermissionVO::ROOM_ADMINISTRATION, false);
        QTRY_VERIFY(!host.entry("Meeting")->isVisible());
        QVERIFY(host.entry("View")->isVisible());
        host.room.permissions.grant("guest1", PermissionVO::LAYOUT_MANAGEMENT, false);
        QTRY_VERIFY(!host.entry("View")->isVisible());
        QVERIFY(host.entry("Settings")->isVisible());
    }

    void windows() {
        Host host;
        QVERIFY(host.enter());
        const auto chat = host.model().getViewSettingsByName("chatView");
        QVERIFY(host.entry("Chat")->isChecked());
        host.room.forget();
        host.choose("Chat");
        QVERIFY(chat->hidden && !host.entry("Chat")->isChecked());
        QVERIFY(host.room.waitFor("controlPanel.updateViewSettings"));
        host.choose("Chat");
        QVERIFY(!chat->hidden && host.entry("Chat")->isChecked());
        QVERIFY(host.room.waitFor("controlPanel.setActiveViewSettings"));
        QCOMPARE(host.program.windows().last().section(' ', 0, 0), chat->uid());
        QCOMPARE(host.room.commands().filter("ViewSettings").size(), 3);

        const auto shared = host.model().getViewSettingsByName("shareWindow");
        host.choose("Hide");
        QVERIFY(shared->hidden);
        QCOMPARE(host.entry("Show") != nullptr, true);
        host.choose("Show");
        QVERIFY(!shared->hidden);
        host.room.share.remove("a1");
        QTRY_VERIFY(ModelsFacade::getShareWindowsList().first()->shareAreasList.isEmpty());
        host.choose("Hide"); // also a share window without tabs is in the menu
        QVERIFY(shared->hidden);
        QCOMPARE(host.room.complaints(), QStringList());
    }

    void theRulesOfTheRoomFollowTheServer_data() {
        QTest::addColumn<QString>("label");
        QTest::addColumn<QString>("command");
        QTest::newRow("members") << "Let no more members in"
                                 << "authorization.setSettingsParameter";
        QTest::newRow("guests") << "Let no more guests in"
                                << "authorization.setSettingsParameter";
        QTest::newRow("windows") << "Everybody arranges their own windows"
                                 << "controlPanel.setSettingsParameter";
    }
    void theRulesOfTheRoomFollowTheServer() {
        QFETCH(QString, label);
        QFETCH(QString, command);
        Host host;
        QVERIFY(host.enter());
        host.room.hold(command);
        host.entry(label)->trigger();
        QVERIFY(!host.entry(label)->isChecked());
        QVERIFY(host.room.waitFor(command));
        host.room.release(command);
        QTRY_VERIFY(host.entry(label)->isChecked());
        host.entry(label)->trigger();
        QTRY_VERIFY(!host.entry(label)->isChecked());
    }

    void layouts() {
        Host host;
        QVERIFY(host.enter());
        const auto own = [&] {
            QStringList names;
            for (const auto &layout : host.model().userLayouts())
                names << layout->name;
            return names;
        };
        const auto menuOf = [&](int place) {
            return std::make_unique<desktop::LayoutItemMenu>(*host.model().userLayouts()[std::size_t(place)],
                                                             &host.program.window());
        };
        for (const QString name : {"Lecture", "Work"}) {
            host.choose("Save this layout...");
            QVERIFY(host.program.user.type(name));
            QVERIFY(host.press("Save"));
            QTRY_VERIFY(own().contains(name));
        }
        // A system layout between the two layouts keeps its place when they are swapped.
        host.model().layouts.move(0, 1);
        QCOMPARE(visible(menuOf(0)->actions()), QStringList({"Delete...", "Rename...", "Move down"}));
        QCOMPARE(visible(menuOf(1)->actions()), QStringList({"Delete...", "Rename...", "Move up"}));
        menuOf(1)->actions()[2]->trigger();
        QTRY_COMPARE(own(), QStringList({"Work", "Lecture"}));
        QVERIFY(host.model().layouts.at(1)->isSystem);

        const auto rename = [&](const QString &name) {
            menuOf(0)->actions()[1]->trigger();
            QVERIFY(host.program.user.type(name));
            QVERIFY(host.press("Rename"));
            QVERIFY(host.room.waitFor("controlPanel.renameLayout"));
        };
        rename("Groups");
        QTRY_COMPARE(own(), QStringList({"Groups", "Lecture"}));
        host.room.answer("controlPanel.renameLayout", QVariant());
        rename("Others");
        QTest::qWait(50);
        QCOMPARE(own(), QStringList({"Groups", "Lecture"}));

        const auto chat = host.model().getViewSettingsByName("chatView");
        host.choose("Chat");
        QVERIFY(chat->hidden);
        host.choose("Lecture");
        QTRY_VERIFY(!chat->hidden);
        host.model().systemLayouts().front()->name = "seminar"; // a name that only this room has
        host.choose("seminar");
        menuOf(0)->actions()[0]->trigger();
        QVERIFY(host.program.user.sees("«Groups»?"));
        QVERIFY(host.press("Delete"));
        QTRY_COMPARE(own(), QStringList{"Lecture"});
        QCOMPARE(host.room.complaints(), QStringList());
    }
};

PALVANT_SUITE(MainMenuTest)
#include "MainMenuTest.moc"
