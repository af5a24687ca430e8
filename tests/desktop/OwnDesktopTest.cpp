#include "Meeting.h"
#include "desktop/controlpanel/HorizontalMainMenu.h"
#include "desktop/share/AddUserDesktop.h"
#include "desktop/share/ShareView.h"
#include "desktop/userslist/UsersGrid.h"
#include "lib/popups/AlertEX.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/ModuleViewSettingsVO.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/companion/Bridge.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/RichText.h"
#include "room/Companion.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QMenu>

using namespace palvant;
using room::Area;
using room::Companion;
using share::Bridge;

namespace {

// A host at a computer that has the program for sending the screen.
struct Meeting : test::Meeting {
    Meeting() {
        PlayerType::setRuntime({.system = "Windows 11"});
        for (quint16 &port : Bridge::getInstance().settings.ports)
            port = companion.port();
        room.usersList.add({.id = "ann", .name = "Ann"});
        entered = enter();
    }
    ~Meeting() { PlayerType::setRuntime({}); }

    QList<AlertEX *> boxes() {
        QList<AlertEX *> open = program.window().findChildren<AlertEX *>();
        open.removeIf([](const AlertEX *box) { return !box->isOpen(); });
        return open;
    }
    QString title() { return program.window().findChild<desktop::ShareView *>()->windowTitle(); }
    // The areas of the only window.
    QString areas() const {
        QStringList all;
        for (const Area &area : room.share.windows()[0].areas)
            all += area.type.section('.', -1) + ' ' + area.userId;
        return all.join(", ");
    }

    Companion companion{Companion::Newer};
    bool entered;
};

} // namespace

// The participant's own desktop, from the start of the sharing to its end.
class OwnDesktopTest final : public QObject {
    Q_OBJECT

private slots:
    void isSharedInAnEmptyTab() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        test::User &user = meeting.program.user;
        const QString own = meeting.own().id, name = meeting.own().name;
        QVERIFY(user.press("Open something else"));
        QVERIFY(user.press("Desktop"));
        QVERIFY(user.sees("The program that sends your desktop is starting"));
        QTRY_COMPARE(meeting.title(), name + " - Desktop");
        QCOMPARE(meeting.areas(), "StreamDesktopShareArea " + own);
        QTRY_COMPARE(meeting.boxes().size(), 0);

        QTRY_VERIFY(user.sees("You are sharing your desktop"));
        QVERIFY(user.press("Watch your own desktop"));
        const auto *window = meeting.program.window().findChild<desktop::ShareView *>();
        const auto picture = [&] { return window->findChild<media::VideoDisplay *>()->grab().toImage(); };
        QTRY_VERIFY(!picture().isNull());
        const QImage before = picture();
        QTRY_VERIFY(picture() != before);

        // Somebody else's takes its place. Then it can still be stopped.
        QVERIFY(user.press(name));
        const auto *chooser = meeting.program.window().findChild<desktop::AddUserDesktop *>();
        QVERIFY(chooser);
        emit chooser->findChild<desktop::UsersGrid *>()->buttonPressed(ModelsFacade::getUserById("ann"), {});
        QTRY_COMPARE(meeting.title(), "Ann - Desktop");
        QVERIFY(user.press("Stop sharing your desktop"));
        QVERIFY(user.press("Close"));
        QTRY_COMPARE(meeting.room.streams.published(), QStringList());
        QTRY_VERIFY(user.find("Share your desktop"));
        const auto back = qScopeGuard([] { test::installTexts(); });
        QVERIFY(test::installTexts("ru"));
        QVERIFY(user.find("Показать свой экран"));
        QCOMPARE(meeting.areas(), "StreamDesktopShareArea ann");
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // Without a window that shows it, too.
    void theTopBarStartsAndStopsIt() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        const auto &windows = ModelsFacade::getShareWindowsList();
        PVAPI::shareRemoveShareWindowOnServer(windows.first()->id);
        QTRY_COMPARE(windows.size(), 0);
        QVERIFY(meeting.press("Share your desktop"));
        QTRY_COMPARE(windows.size(), 1);
        QTRY_COMPARE(meeting.areas(), "StreamDesktopShareArea " + meeting.own().id);
        QTRY_COMPARE(meeting.boxes().size(), 0);
        PVAPI::controlPanelGetViewSettingsByModelId(windows.first()->id)->hidden = true;
        QTRY_VERIFY(!meeting.program.window().findChild<desktop::ShareView *>()->isVisible());
        // The companion has stopped before the server answers. The area is removed only once.
        meeting.room.hold("share.removeShareArea");
        QSignalSpy heard(&Bridge::getInstance(), &Bridge::received);
        QVERIFY(meeting.press("Stop sharing your desktop"));
        QVERIFY(meeting.press("Close"));
        QTRY_COMPARE(meeting.room.streams.published(), QStringList());
        QTRY_VERIFY(!heard.isEmpty());
        meeting.room.release("share.removeShareArea");
        QTRY_COMPARE(meeting.areas(), "");
        QCOMPARE(meeting.room.complaints(), QStringList());

        // The link of another meeting ends it as well.
        QVERIFY(meeting.press("Share your desktop"));
        QTRY_COMPARE(meeting.areas(), "StreamDesktopShareArea " + meeting.own().id);
        const auto &model = *share::ShareModule::getInstance().model();
        QTRY_VERIFY(model.getShareAreaById(meeting.room.share.windows()[0].areas[0].id));
        room::Room other;
        meeting.program.shell->invoke({other.link()});
        QVERIFY(meeting.press("OK"));
        QTRY_COMPARE(meeting.areas(), "");
        QTRY_COMPARE(meeting.room.streams.published(), QStringList());
    }

    void theStartCanBeCancelled() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        test::User &user = meeting.program.user;
        meeting.companion.answer = Companion::Outdated;
        QVERIFY(user.press("Share your desktop"));
        QVERIFY(user.press("Share your desktop"));
        QCOMPARE(meeting.boxes().size(), 1);
        QTRY_VERIFY(user.sees("The program that sends your desktop is of another version"));
        QVERIFY(user.press("Cancel"));
        QTRY_VERIFY(!Bridge::getInstance().isConnected());
        QVERIFY(user.press("Share your desktop"));
        QTRY_VERIFY(user.sees("The program that sends your desktop is starting"));
        emit meeting.boxes().at(0)->messageDisplay->anchorClicked({});
        QVERIFY(user.sees("The program that sends your desktop does not run on this computer"));
        meeting.companion.answer = Companion::Ready;
        QTRY_COMPARE(meeting.areas(), "StreamDesktopShareArea " + meeting.own().id);
    }

    void severalWindowsAreOffered() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        meeting.room.share.add({.type = Area::BANNER, .id = "a"});
        meeting.room.share.open();
        QTRY_COMPARE(ModelsFacade::getShareWindowsList().size(), 2);
        QVERIFY(meeting.press("Share your desktop"));
        auto *menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
        QVERIFY(menu);
        QCOMPARE(menu->actions().size(), 2);
        menu->actions()[1]->trigger();
        menu->close();
        QTRY_COMPARE(meeting.room.share.windows()[1].areas.back().type, Area::STREAM_DESKTOP);
    }

    void theOlderProgramIsChosenInTheMenu() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        const auto choice = [&] {
            const auto *bar = meeting.program.window().findChild<desktop::HorizontalMainMenu *>();
            QMenu *menu = bar->actions().back()->menu();
            emit menu->aboutToShow();
            return menu->actions().back()->menu()->actions();
        };
        QVERIFY(choice()[0]->isChecked());
        choice()[1]->trigger();
        QVERIFY(choice()[1]->isChecked());
        QVERIFY(meeting.press("Share your desktop"));
        QCOMPARE(Bridge::getInstance().companion(), Bridge::Companion::Older);
        choice()[0]->trigger();
    }
};

PALVANT_SUITE(OwnDesktopTest)
#include "OwnDesktopTest.moc"
