#include "Meeting.h"
#include "desktop/controlpanel/HorizontalMainMenu.h"
#include "desktop/resources/ResourceRows.h"
#include "desktop/share/ShareView.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/resources/ResourceModule.h"
#include "platform/widgets/desktop/TabBarExtended.h"
#include "support/Suite.h"

#include <QCheckBox>
#include <QMenu>

using namespace palvant;
using room::Area;

namespace {

// A host who changes what everybody sees, in each place where this shows before the server has answered.
struct Host : test::Meeting {
    bool enter() {
        Cookies::i().setCookies(Const::ROOM_COOKIES, "resourcesPanelOpened", true);
        room.polls.add({.id = "lunch", .name = "Lunch?", .open = true});
        room.controlPanel.open({.name = "pollWindow", .uid = "poll"});
        room.resources.add({.id = "plan", .isShared = true, .name = "Plan"});
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        room.share.add({.type = Area::BANNER, .id = "b"});
        return Meeting::enter() && test::waitFor([this] {
                   return results() && tabs()->count() == 2 && rows()->model()->rowCount() == 1;
               });
    }

    void changeAll() {
        tabs()->tab(1 - tabs()->selectedIndex())->click();
        results()->click();
        QContextMenuEvent event(QContextMenuEvent::Keyboard, {});
        rows()->setCurrentIndex(rows()->model()->index(0, 0));
        QApplication::sendEvent(rows(), &event);
        choose(*rows()->findChildren<QMenu *>().last(), {"Stop sharing", "Share with everyone"});
        choose(*view(), {"Chat"});
    }

    // What the host sees of it.
    QString seen() {
        CommitPass::validateNow();
        QStringList all{tabs()->tab(tabs()->selectedIndex())->text()};
        if (results()->isChecked())
            all << "results";
        for (const auto &file : resources::ResourceModule::getInstance().model()->sharedResourceList)
            all << file->name;
        if (find(*view(), {"Chat"})->isChecked() &&
            program.windows().filter(QRegularExpression("^w3 .*-")).isEmpty())
            all << "chat";
        return all.join(' ');
    }

    // What the host changes.
    std::vector<std::shared_ptr<Record>> records() {
        return {program.modules.share.model()->shareWindowsList.first(),
                program.modules.polls.model()->getActivePoll(),
                program.modules.resources.model()->getResourceById("plan"),
                PVAPI::controlPanelGetViewSettingsByName("chatView")};
    }
    // Waits until all answers that the server has given so far have come.
    bool hearsAnswers() {
        bool heard = false;
        room.clients().back()->call("usersList", "removeEmotions", {},
                                    [&](const QVariant &) { heard = true; });
        return test::waitFor([&] { return heard; });
    }

private:
    template<class View>
    View *found(const QString &name = {}) {
        for (View *view : program.window().findChildren<View *>()) {
            if (name.isEmpty() || view->accessibleName() == name)
                return view;
        }
        return nullptr;
    }
    TabBarExtended *tabs() { return found<desktop::ShareView>()->findChild<TabBarExtended *>(); }
    desktop::ResourceRows *rows() { return found<desktop::ResourceRows>("All files and links"); }
    QCheckBox *results() {
        for (auto *box : program.window().findChildren<QCheckBox *>()) {
            if (box->text() == "Everyone sees the results")
                return box;
        }
        return nullptr;
    }
    QMenu *view() {
        QMenu *menu = found<desktop::HorizontalMainMenu>()->actions()[1]->menu();
        emit menu->aboutToShow();
        return menu;
    }
    static QAction *find(const QMenu &menu, const QStringList &labels) {
        const auto entries = menu.actions();
        return *std::ranges::find_if(entries,
                                     [&](const QAction *one) { return labels.contains(one->text()); });
    }
    static void choose(const QMenu &menu, const QStringList &labels) { find(menu, labels)->trigger(); }
};

} // namespace

// What shows at once is taken back when the server doesn't accept it.
class RefusalTest final : public QObject {
    Q_OBJECT

private slots:
    void isTakenBack_data() {
        QTest::addColumn<QString>("fault");
        for (const char *fault : {"refused", "the line"})
            QTest::newRow(fault) << fault;
    }
    void isTakenBack() {
        QFETCH(QString, fault);
        Host host;
        QVERIFY(host.enter());
        QCOMPARE(host.seen(), before);
        for (const QString &command : commands) {
            if (fault == "refused")
                host.room.fail(command);
            host.room.hold(command);
        }
        host.changeAll();
        QCOMPARE(host.seen(), after);
        for (const QString &command : commands)
            QVERIFY(host.room.waitFor(command));
        if (fault == "the line")
            host.room.hangUp();
        for (const QString &command : commands)
            host.room.release(command);
        QTRY_COMPARE(host.seen(), before);
    }

    // Over a slow line, the host changes everything, and then changes it back.
    void nothingJumps() {
        Host host;
        QVERIFY(host.enter());
        for (const QString &command : commands)
            host.room.hold(command);
        host.changeAll();
        host.changeAll();
        QCOMPARE(host.seen(), before);
        QStringList jumps;
        for (const auto &record : host.records()) {
            connect(record.get(), &Record::fieldChanged, this, [&](const QString &field) {
                if (field != "toFront")
                    jumps << field;
            });
        }
        for (const QString &command : commands) {
            QVERIFY(host.room.waitFor(command) && host.room.waitFor(command));
            host.room.release(command);
        }
        QVERIFY(host.hearsAnswers());
        QCOMPARE(jumps, QStringList());
        QCOMPARE(host.seen(), before);
    }

    void anEmptyAnswerIsNoRefusal() {
        Host host;
        QVERIFY(host.enter());
        for (const QString &command : commands)
            host.room.answer(command, QVariant());
        host.changeAll();
        for (const QString &command : commands)
            QVERIFY(host.room.waitFor(command));
        QVERIFY(host.hearsAnswers());
        QCOMPARE(host.seen(), after);
    }

private:
    const QStringList commands{"share.setActiveArea", "polls.updatePoll", "resources.updateResource",
                               "controlPanel.updateViewSettings"};
    const QString before = "Banner Plan chat", after = "Whiteboard 1 results";
};

PALVANT_SUITE(RefusalTest)
#include "RefusalTest.moc"
