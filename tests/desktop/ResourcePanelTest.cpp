#include "Meeting.h"
#include "core/Const.h"
#include "desktop/HelpPanel.h"
#include "desktop/resources/ResourceActions.h"
#include "desktop/resources/ResourceBlockView.h"
#include "desktop/resources/ResourceRows.h"
#include "desktop/resources/ResourseItemMenu.h"
#include "lib/store/Cookies.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "modules/share/ShareModule.h"
#include "platform/widgets/BlinkImage.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QCheckBox>
#include <QDesktopServices>
#include <QFileDialog>

using namespace palvant;
using desktop::ResourceRows;
using resources::ResourceModule;

namespace {

struct Meeting : test::Meeting {
    using test::Meeting::Meeting;
    bool enter() {
        Cookies::i().setCookies(Const::ROOM_COOKIES, "resourcesPanelOpened", true);
        return program.waitForRoom();
    }
    // The portal has received the first file, and answers nothing. The second one waits.
    bool uploadTwo() {
        room.portal.hold();
        for (const char *name : {"One.xyz", "Two.xyz"}) {
            QFile file(folder.filePath(name));
            if (!file.open(QFile::WriteOnly) || file.write("text") != 4)
                return false;
            PVAPI::uploadResource(std::make_shared<resources::UploadingResourceVO>(
                std::make_shared<FileReference>(file.fileName())));
        }
        return true;
    }
    QTemporaryDir folder;
};

} // namespace

class ResourcePanelTest final : public QObject {
    Q_OBJECT

private slots:
    void opensAndCloses() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const auto *panel = meeting.program.window().findChild<desktop::ResourceBlockView *>();
        QVERIFY(panel->isVisible());
        auto *close = panel->findChildren<QAbstractButton *>().first();
        QCOMPARE(close->accessibleName(), "Close");
        test::tap(close);
        QVERIFY(!panel->isVisible());
        Cookies::i().setCookies(Const::ROOM_COOKIES, "resourcesPanelOpened", true);
        QVERIFY(panel->isVisible());
    }

    void speaksTheLanguageOfTheMoment() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const test::User &user = meeting.program.user;
        QVERIFY(user.sees("Everyone in the meeting"));
        const auto back = qScopeGuard([] { test::installTexts(); });
        QVERIFY(test::installTexts("ru"));
        QTRY_VERIFY(user.sees("Всё, что здесь лежит"));
        desktop::HelpPanel::setHelpHidden(true);
        QVERIFY(!user.sees("Всё, что здесь лежит"));
    }

    // If the participant chooses no other file, the first one stays.
    void anotherFileTakesItsPlace() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::User &user = meeting.program.user;
        QTemporaryDir folder;
        for (const char *name : {"One.xyz", "Two.doc"}) {
            QFile file(folder.filePath(name));
            QVERIFY(file.open(QFile::WriteOnly) && file.write("text") == 4);
        }
        desktop::addFile(folder.filePath("One.xyz"), true);
        QVERIFY(user.press("OK")); // closes the message that the server can't convert this file
        for (const QString &chosen : {"", "Two.doc"}) {
            QVERIFY(user.press("Another file..."));
            auto *dialog = meeting.program.window().findChild<QFileDialog *>();
            QVERIFY(dialog);
            if (!chosen.isEmpty())
                emit dialog->fileSelected(folder.filePath(chosen));
            dialog->close();
            QTRY_VERIFY(!meeting.program.window().findChild<QFileDialog *>());
            QCOMPARE(user.find("Name in the meeting")->property("text"),
                     chosen.isEmpty() ? "One.xyz" : chosen);
        }
        QVERIFY(user.press("Upload"));
        QTRY_COMPARE(ResourceModule::getInstance().model()->resourceList.size(), 1);
        QCOMPARE(meeting.room.portal.requests().back().form.value("fileName"), "Two.doc");
    }

    void aFileTravels() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::User &user = meeting.program.user;
        const auto &model = *ResourceModule::getInstance().model();
        QTRY_VERIFY(model.fileLimitations());
        QTemporaryDir folder;
        QFile file(folder.filePath("Plan.xyz"));
        QVERIFY(file.open(QFile::WriteOnly) && file.write("text") == 4);
        file.close();

        desktop::addFile(file.fileName(), true);
        // The server can't convert such a file.
        QTRY_VERIFY(user.sees("up to 20 MB"));
        QVERIFY(user.press("OK"));
        QVERIFY(user.enter("Name in the meeting", "Our plan"));
        QVERIFY(user.press("Upload"));
        QTRY_COMPARE(model.sharedResourceList.size(), 1);
        QCOMPARE(model.sharedResourceList.first()->name(), "Our plan");
        QCOMPARE(meeting.room.portal.requests().back().form.value("autoConvert"), "false");
        QCOMPARE(meeting.room.portal.files.value("/files/file1").body, "text");
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    void aDoubleClickStopsAnUploadOnce() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.uploadTwo());
        QList<QAbstractButton *> buttons = meeting.program.window().findChildren<QAbstractButton *>();
        buttons.removeIf([](const auto *button) { return button->accessibleName() != "Stop uploading"; });
        QCOMPARE(buttons.size(), 2);
        for (int click = 0; click < 2; ++click) // a double click
            buttons.last()->click();
        QCOMPARE(ResourceModule::getInstance().model()->uploadingResourceList.size(), 1);
    }

    void whoLosesTheLineIsToldWhatWasNotUploaded() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.uploadTwo());
        QTRY_VERIFY(meeting.program.user.sees("Being stored"));
        meeting.room.hangUp();
        QTRY_VERIFY(meeting.program.user.sees("Connection lost"));
        meeting.room.portal.release();
        QVERIFY(meeting.program.user.press("Connect again"));
        QTRY_VERIFY(meeting.program.user.sees("\"Two.xyz\" could not be uploaded"));
        QVERIFY(meeting.program.waitForRoom());
    }

    void aDoubleClickShowsIt() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.resources.add({.id = "plan",
                                    .isConvertible = true,
                                    .convertStatus = "converted",
                                    .isShared = true,
                                    .name = "Plan",
                                    .type = "image"});
        auto &window = meeting.program.window();
        auto *rows = window.findChild<ResourceRows *>();
        QTRY_COMPARE(rows->model()->rowCount(), 1);
        QCoreApplication::processEvents();
        const QPoint place = rows->visualRect(rows->model()->index(0, 0)).center();
        QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {},
                           rows->viewport()->mapTo(&window, place));
        const auto &windows = share::ShareModule::getInstance().model()->shareWindowsList;
        QTRY_VERIFY(!windows.isEmpty() && !windows.first()->shareAreasList.isEmpty());
        QCOMPARE(windows.first()->shareAreasList.first()->label(), "Plan");
    }

    // Enter saves a file for participants who can't show files to the room. The others save it from its menu,
    // since Enter shows it.
    void isSavedByKeyboard_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<bool>("hasMenu");
        QTest::newRow("listener") << room::Permissions::LISTENER << false;
        QTest::newRow("speaker") << room::Permissions::SPEAKER << true;
    }
    void isSavedByKeyboard() {
        QFETCH(QString, role);
        QFETCH(bool, hasMenu);
        Meeting meeting(role);
        QVERIFY(meeting.enter());
        meeting.room.resources.add({.id = "plan", .isShared = true, .name = "Plan", .type = "image"});
        const auto lists = meeting.program.window().findChildren<ResourceRows *>();
        ResourceRows *rows = *std::ranges::find(lists, "For everyone", &QWidget::accessibleName);
        QTRY_COMPARE(rows->model()->rowCount(), 1);
        rows->setCurrentIndex(rows->model()->index(0, 0));
        rows->setFocus();
        if (hasMenu) {
            QContextMenuEvent event(QContextMenuEvent::Keyboard, {});
            QApplication::sendEvent(rows, &event);
            const auto entries = rows->findChild<QMenu *>()->actions();
            (*std::ranges::find(entries, "Save on this computer", &QAction::text))->trigger();
        } else {
            test::type(&meeting.program.window(), Qt::Key_Return);
        }
        QTRY_VERIFY(meeting.program.window().findChild<QFileDialog *>());
    }

    void theMenuShowsOnlyWhatEveryoneCanSee_data() {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("status");
        QTest::addColumn<bool>("opens");
        QTest::newRow("a document") << "document"
                                    << "converted" << true;
        QTest::newRow("not prepared yet") << "document"
                                          << "notConverted" << false;
        QTest::newRow("a linked video") << "url"
                                        << "converted" << true;
        QTest::newRow("a web page") << "url"
                                    << "notConverted" << false;
    }
    void theMenuShowsOnlyWhatEveryoneCanSee() {
        QFETCH(QString, type);
        QFETCH(QString, status);
        Meeting meeting;
        QVERIFY(meeting.enter());
        const auto file = std::make_shared<resources::ResourceVO>();
        file->type = type;
        file->convertStatus = status;
        const desktop::ResourseItemMenu menu(file, true, nullptr);
        const auto entries = menu.actions();
        const auto open = std::ranges::find(entries, "Open for everyone", &QAction::text);
        QTEST(open != entries.end() && (*open)->isEnabled(), "opens");
    }

    void aClickOnTheBoxSharesAFile() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.resources.add({.id = "a", .name = "Plan"});
        auto *rows = meeting.program.window().findChild<ResourceRows *>();
        QTRY_COMPARE(rows->model()->rowCount(), 1);
        auto *box = rows->findChild<QCheckBox *>();
        emit rows->entered(rows->model()->index(0, 0)); // the mouse
        QTRY_VERIFY(box->isVisible());
        test::tap(box);
        QTRY_VERIFY(ResourceModule::getInstance().model()->getResourceById("a")->isShared);
    }

    void theMenuKnowsThatAnotherHostWasQuicker() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const resources::ResourceModel &model = *ResourceModule::getInstance().model();
        meeting.room.resources.add({.id = "a", .name = "Plan"});
        QTRY_COMPARE(model.resourceList.size(), 1);
        auto *menu = new desktop::ResourseItemMenu(model.resourceList.first(), true, nullptr);
        menu->popup({});
        const auto entries = menu->actions();
        const room::Resource shared{.id = "a", .isShared = true, .name = "Plan"};
        meeting.room.call("resources", "updateResource", {room::values(shared)});
        QTRY_COMPARE(model.sharedResourceList.size(), 1);
        (*std::ranges::find(entries, "Share with everyone", &QAction::text))->trigger();
        const QVariantList sent = meeting.room.waitFor("resources.updateResource").arguments.first().toList();
        QCOMPARE(sent[3], true); // it is still shared
        meeting.room.call("resources", "deleteResource", {"a"});
        QTRY_VERIFY(!QApplication::activePopupWidget());
    }

    void anOwnFileIsSelectedWhereOneIsChosen() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        ResourceRows rows(ResourceRows::AllChoice, &ResourceModule::getInstance().model()->resourceList,
                          "All");
        test::show(rows, {300, 200});
        for (int number = 0; number < 20; ++number)
            meeting.room.resources.add({.id = QString::number(number), .name = "Plan", .userId = "anna"});
        meeting.room.resources.add(
            {.id = "own", .convertStatus = "converting", .name = "Zebra", .userId = "guest1"});
        QTRY_COMPARE(rows.currentIndex().data(), "Zebra");
        QTRY_VERIFY(rows.viewport()->rect().contains(rows.visualRect(rows.currentIndex())));

        // The file has a mark while the server converts it.
        QVERIFY(rows.findChild<BlinkImage *>());
        ResourceModule::getInstance().model()->getResourceById("own")->convertStatus = "converted";
        QTRY_VERIFY(!rows.findChild<BlinkImage *>());
    }

    void linksOpenInTheBrowser_data() {
        QTest::addColumn<QString>("address");
        QTest::addColumn<QString>("opened");
        QTest::newRow("a page") << " https://a.example/b \n"
                                << "https://a.example/b";
        QTest::newRow("without a scheme") << "a.example/b"
                                          << "http://a.example/b";
        QTest::newRow("a file") << " file:///etc/passwd"
                                << "";
        QTest::newRow("a script") << "javascript:alert(1)"
                                  << "";
    }
    void linksOpenInTheBrowser() {
        QFETCH(QString, address);
        QFETCH(QString, opened);
        Meeting meeting;
        QVERIFY(meeting.enter());
        m_opened.clear();
        for (const char *scheme : {"http", "https", "file", "javascript"})
            QDesktopServices::setUrlHandler(scheme, this, "open");
        desktop::openAddress(address);
        for (const char *scheme : {"http", "https", "file", "javascript"})
            QDesktopServices::unsetUrlHandler(scheme);
        QCOMPARE(m_opened, opened);
        QCOMPARE(meeting.program.user.sees("not the address of a web page"), opened.isEmpty());
    }

    void whoSeesWhat_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<QStringList>("lists");
        QTest::newRow("host") << room::Permissions::HOST
                              << QStringList{"All files and links", "For everyone"};
        QTest::newRow("listener") << room::Permissions::LISTENER << QStringList{"For everyone"};
    }
    void whoSeesWhat() {
        QFETCH(QString, role);
        Meeting meeting(role);
        QVERIFY(meeting.enter());
        QStringList lists;
        for (const auto *rows : meeting.program.window().findChildren<ResourceRows *>()) {
            if (rows->isVisible())
                lists << rows->accessibleName();
        }
        QTEST(lists, "lists");
    }

public slots:
    void open(const QUrl &address) { m_opened = address.toString(); }

private:
    QString m_opened;
};

PALVANT_SUITE(ResourcePanelTest)
#include "ResourcePanelTest.moc"
