#include "Meeting.h"
#include "desktop/resources/ResourcePopupView.h"
#include "desktop/resources/ResourceRows.h"
#include "desktop/share/AddUserDesktop.h"
#include "desktop/share/LayerPanelView.h"
#include "desktop/share/ShareView.h"
#include "desktop/userslist/UsersGrid.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/views/ShareStreamDesktopView.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/ZoomArea.h"
#include "platform/widgets/desktop/TabBarExtended.h"
#include "room/Wire.h"
#include "support/Documents.h"
#include "support/FullDisk.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QFileDialog>
#include <QImageReader>
#include <QMenu>
#include <QMessageBox>
#include <QSpinBox>

using namespace palvant;
using room::Area;
using room::Room;

namespace {

const QString sharing = "shareContentSharing";

struct Meeting : test::Meeting {
    explicit Meeting(const QString &role = room::Permissions::HOST)
        : test::Meeting(role, {{.id = "ann", .name = "Ann & <b>"}}) {
        entered =
            program.waitForRoom() && test::waitFor([this] { return user.sees("Nothing is open here yet"); });
    }

    QWidget &window() { return program.window(); }
    desktop::ShareView *shareWindow() { return window().findChild<desktop::ShareView *>(); }
    TabBarExtended *bar() { return shareWindow()->findChild<TabBarExtended *>(); }
    // The texts of all tabs, with the selected one in brackets.
    QString tabs() {
        QStringList all;
        for (int i = 0; i < bar()->count(); ++i)
            all << (i == bar()->selectedIndex() ? '[' + bar()->tab(i)->text() + ']' : bar()->tab(i)->text());
        return all.join(' ');
    }
    QString title() { return shareWindow()->windowTitle(); }
    template<class View>
    View *seen() {
        for (View *view : shareWindow()->findChildren<View *>()) {
            if (view->isVisible())
                return view;
        }
        return nullptr;
    }
    void addPages(const QString &type, const QByteArray &content) {
        room.portal.files["/files/plan"] = {.body = content, .type = "application/octet-stream"};
        room.resources.add(
            {.id = "plan", .convertStatus = "converted", .name = "Plan", .path = "files/plan", .type = type});
        room.share.add({.type = Area::DOCUMENT, .id = "a", .resource = "plan"});
    }
    share::DocumentShareArea *document() {
        return static_cast<share::DocumentShareArea *>(PVAPI::shareGetShareAreaById("a").get());
    }
    bool opensRedPage() {
        addPages("document", test::pdf({Qt::red}));
        return test::waitFor([this] { return document() && document()->totalPages == 1; });
    }
    QFileDialog *savePage() {
        return user.press("Save as a picture") ? window().findChild<QFileDialog *>() : nullptr;
    }
    const QString &own() { return room.clients().at(0)->userId; }

    test::User &user = program.user;
    bool entered;
};

const QByteArray threePages = test::pdf({Qt::red, Qt::green, Qt::blue});

} // namespace

class ShareWindowTest final : public QObject {
    Q_OBJECT

private slots:
    void tabsFollowTheRoom() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        room.share.add({.type = Area::BANNER, .id = "b", .text = "Welcome"});
        room.share.add({.type = Area::DESKTOP, .id = "c", .userId = "ann"});
        QTRY_COMPARE(meeting.tabs(), "Whiteboard 1 Banner [Ann & <b> - Desktop]");
        QCOMPARE(meeting.title(), "Ann & <b> - Desktop");

        // The participant's own choice is shown at once, and then sent to all others.
        room.hold("share.setActiveArea");
        meeting.bar()->tab(1)->click();
        QCOMPARE(meeting.tabs(), "Whiteboard 1 [Banner] Ann & <b> - Desktop");
        QVERIFY(meeting.user.sees("Welcome"));
        room.release("share.setActiveArea");
        QTRY_COMPARE(room.share.windows()[0].selectedAreaId, "b");

        // After a change of the language, everything is there again.
        QVERIFY(test::installTexts("ru"));
        QVERIFY(meeting.user.sees("Welcome") && meeting.user.find("Написать текст"));
        QCOMPARE(meeting.tabs(), "Доска 1 [Баннер] Ann & <b> - Экран");
        QVERIFY(test::installTexts());

        // An area that becomes something else keeps its place.
        room.share.add({.type = Area::WHITEBOARD, .id = "b"});
        QTRY_COMPARE(meeting.tabs(), "Whiteboard 1 [Whiteboard 2] Ann & <b> - Desktop");
        QVERIFY(meeting.seen<share::WhiteBoardExtended>());

        // The participant's name isn't read as markup. The tab closes only after a confirmation.
        emit meeting.bar()->closeClicked(2);
        QVERIFY(meeting.user.sees("The desktop of Ann & <b> will be closed"));
        QCOMPARE(meeting.bar()->count(), 3);
        QVERIFY(meeting.user.press("Close"));
        QTRY_COMPARE(meeting.tabs(), "Whiteboard 1 [Whiteboard 2]");
        // The desktop of a participant who has left is nobody's.
        room.share.add({.type = Area::DESKTOP, .id = "left", .userId = "who has left"});
        QTRY_COMPARE(meeting.tabs(), "Whiteboard 1 Whiteboard 2 [Nobody - Desktop]");
        emit meeting.bar()->closeClicked(2);
        QTRY_COMPARE(meeting.tabs(), "Whiteboard 1 [Whiteboard 2]");
        emit meeting.bar()->closeClicked(1);
        QTRY_COMPARE(meeting.tabs(), "[Whiteboard 1]");
        emit meeting.bar()->closeClicked(0);
        QTRY_COMPARE(meeting.title(), "Shared content");
        QCOMPARE(room.complaints(), QStringList());
    }

    // Otherwise a space in the text would press the button, for example "Play".
    void noButtonTakesTheKeyboardFromSomebodyWhoTypes() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.share.add({.type = Area::VIDEO, .id = "film"});
        room.share.add({.type = Area::DESKTOP, .id = "desktop", .userId = "ann"});
        room.share.add({.type = Area::WHITEBOARD, .id = "board"});
        QVERIFY(meeting.user.press("Text"));
        auto *board = meeting.seen<whiteboard::WhiteBoardView>();
        const QPoint middle = board->rect().center();
        QTest::mousePress(board, Qt::LeftButton, {}, middle);
        QTest::mouseMove(board, middle + QPoint(60, 40));
        QTest::mouseRelease(board, Qt::LeftButton, {}, middle + QPoint(60, 40));
        QWidget *const text = QApplication::focusWidget();
        QVERIFY(qobject_cast<QTextEdit *>(text));
        for (const char *other : {"film", "desktop"}) {
            room.share.select(other);
            QTRY_COMPARE(ModelsFacade::getShareWindowsList().first()->selectedAreaId(), other);
            QVERIFY(qobject_cast<QStackedWidget *>(QApplication::focusWidget()));
        }
        room.share.select("board");
        QTRY_VERIFY(text->isVisible());
        QCOMPARE(QApplication::focusWidget(), text);
    }

    void anEmptyTabBecomesWhatIsChosen() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.resources.add({.id = "film", .convertStatus = "converted", .name = "Film", .type = "video"});
        const QWidget *plus = meeting.user.find("Open something else");
        QVERIFY(plus);
        QTest::mouseDClick(meeting.window().windowHandle(), Qt::LeftButton, {},
                           plus->mapTo(&meeting.window(), plus->rect().center()));
        QTRY_COMPARE(meeting.tabs(), "[Nothing chosen yet]");
        QVERIFY(meeting.user.press("Whiteboard"));
        QTRY_COMPARE(meeting.tabs(), "[Whiteboard 1]");

        // While Ann chooses, nobody else can. Then a file is chosen from the list of all files and links.
        room.share.add({.type = Area::CHOICE, .id = "c", .userId = "ann"});
        const QString notice = "Somebody is choosing what to show here";
        QTRY_VERIFY(meeting.user.sees(notice));
        room.share.add({.type = Area::CHOICE, .id = "c"});
        QTRY_VERIFY(!meeting.user.sees(notice));
        QVERIFY(meeting.user.press("File or link"));
        const auto all = [&]() -> desktop::ResourceRows * {
            auto *chooser = meeting.window().findChild<desktop::ResourcePopupView *>();
            return chooser ? chooser->findChild<desktop::ResourceRows *>() : nullptr;
        };
        QTRY_VERIFY(all());
        QCOMPARE(all()->accessibleName(), "All files and links");
        emit all()->clicked(all()->model()->index(0, 0));
        QTRY_COMPARE(meeting.tabs(), "Whiteboard 1 [Film]");
        QCOMPARE(room.complaints(), QStringList());
    }

    // A layout brings back only the frame of a window. Without content, the window isn't shown.
    void aClosedWindowStaysAway() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        QVERIFY(meeting.user.press("Open something"));
        QTRY_COMPARE(meeting.tabs(), "[Nothing chosen yet]");
        PVAPI::shareRemoveShareWindowOnServer("s1");
        QTRY_VERIFY(!meeting.shareWindow());
        PVAPI::chooseLayout(*controlpanel::ControlPanelModule::getInstance().model()->getLayoutById("l1"));
        QVERIFY(meeting.room.waitFor("controlPanel.chooseLayout"));
        QTest::qWait(50);
        QVERIFY(!meeting.shareWindow());

        meeting.room.call(
            "controlPanel", "createViews",
            {room::values(std::vector<room::ModuleWindow>{
                {.name = "shareWindow", .uid = "w4", .modelId = "s1", .width = 70, .height = 100}})});
        QTRY_VERIFY(meeting.shareWindow());
        QTest::qWait(50);
        QVERIFY(!meeting.shareWindow()->isVisible());
        meeting.room.call("share", "addShareWindows",
                          {room::values(std::vector<room::ShareWindow>{{.id = "s1"}})});
        QTRY_VERIFY(meeting.shareWindow()->isVisible());
    }

    // If there are several share windows, the participant is asked which one should show the file.
    void aFileAsksForItsWindow() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.resources.add({.id = "film", .convertStatus = "converted", .name = "Film", .type = "video"});
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        room.share.open();
        room.share.add({.type = Area::BANNER, .id = "b", .windowId = "s2"});
        QTRY_COMPARE(ModelsFacade::getShareWindowsList().size(), 2);
        QTRY_VERIFY(PVAPI::shareGetShareAreaById("b"));
        PVAPI::shareResourceSelectFromBlock({"film"}, {200, 200});
        const auto *menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
        QVERIFY(menu);
        QCOMPARE(menu->actions().size(), 2);
        QCOMPARE(menu->actions()[1]->text(), "Banner");
        menu->actions()[1]->trigger();
        QTRY_COMPARE(room.share.windows()[1].areas.back().type, Area::VIDEO);
    }

    void rightsShowTheirControls() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        meeting.addPages("presentationP2F", threePages);
        QTRY_COMPARE(meeting.title(), "Plan");
        const auto controls = [&] {
            QStringList found;
            for (const char *name : {"What is open", "Hide from participants", "List of slides",
                                     "Drawing tools", "Layers", "Pen", "Pointer", "Save as a picture"}) {
                if (meeting.user.sees(name))
                    found << name;
            }
            return found.join(", ");
        };
        const QString forAll = "Save as a picture";
        const QString drawing = "Drawing tools, Layers, Pen, ";
        const QString hosting = "What is open, Hide from participants, List of slides, ";
        QTRY_COMPARE(controls(), hosting + drawing + "Pointer, " + forAll);
        for (const char *right : {"shareDrawing", "sharePointer"})
            room.permissions.grant(meeting.own(), right, false);
        QTRY_COMPARE(controls(), hosting + forAll);
        room.permissions.grant(meeting.own(), "shareDrawing");
        room.permissions.grant(meeting.own(), sharing, false);
        QTRY_COMPARE(controls(), drawing + forAll); // the tools are open again, as they were
        QVERIFY(!meeting.seen<QSpinBox>()->isEnabled());

        // A participant who may not share content doesn't see a hidden document.
        const QPointer<QWidget> board = meeting.seen<share::WhiteBoardExtended>();
        meeting.document()->hidden = true;
        QTRY_VERIFY(!board);
        QCOMPARE(meeting.title(), "Nothing to see at the moment");
        room.permissions.grant(meeting.own(), sharing);
        QTRY_VERIFY(meeting.user.sees("Participants do not see this now"));
        QCOMPARE(meeting.title(), "Plan");
    }

    void zoom() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        meeting.addPages("image", test::pictureFile({2000, 1000}, Qt::red));
        QTRY_VERIFY(meeting.user.find("Size in percent"));
        share::DocumentShareArea &area = *meeting.document();
        QTRY_VERIFY(area.scale < 100); // the picture was made to fit
        QVERIFY(meeting.seen<ZoomArea>()->isWhole());
        auto *input = static_cast<QLineEdit *>(meeting.user.find("Size in percent"));
        const auto typed = [&](const QString &text) {
            input->setFocus();
            input->selectAll();
            QTest::keyClicks(input, text.isEmpty() ? "\b" : text);
            if (text.isEmpty())
                QTest::keyClick(input, Qt::Key_Backspace);
            QTest::keyClick(input, Qt::Key_Return);
            return input->text();
        };
        QCOMPARE(typed("250"), "200%");
        QCOMPARE(typed("4"), "5%");
        QCOMPARE(typed("12.5"), "13%");
        QCOMPARE(typed("large"), "13%");
        QCOMPARE(typed(""), "5%");
        QCOMPARE(meeting.seen<ZoomArea>()->place().width(), 100.);
        const auto steps = [&](const QString &button, int count) {
            QString all;
            for (int i = 0; i < count; ++i) {
                static_cast<QAbstractButton *>(meeting.user.find(button))->click();
                all += QString::number(area.scale) + ' ';
            }
            return all;
        };
        // The input shows the new size even while it has the keyboard.
        input->setFocus();
        QCOMPARE(steps("Larger", 9), "30 55 80 105 130 155 180 200 200 ");
        QCOMPARE(input->text(), "200%");
        QCOMPARE(steps("Smaller", 9), "175 150 125 100 75 50 25 5 5 ");
        area.scale = 240; // a small picture that fills a large window can have this size
        QCOMPARE(steps("Smaller", 2), "215 190 ");

        static_cast<QAbstractButton *>(meeting.user.find("Original size"))->click();
        QCOMPARE(area.scale, 100.);
        // The wheel scrolls. With Ctrl it zooms, and what is under the mouse stays there.
        ZoomArea &surface = *meeting.seen<ZoomArea>();
        const QPointF middle = surface.rect().center();
        const auto turn = [&](int by, Qt::KeyboardModifiers modifiers = {}) {
            QWheelEvent event(middle, surface.mapToGlobal(middle), {}, {0, by}, {}, modifiers,
                              Qt::NoScrollPhase, false);
            QApplication::sendEvent(&surface, &event);
        };
        surface.scrollToStart();
        turn(-120);
        QCOMPARE(surface.place().y(), -80.);
        QCOMPARE(area.scale, 100.);
        const auto under = [&] { return (middle - surface.place().topLeft()) / surface.place().width(); };
        const QPointF before = under();
        turn(120, Qt::ControlModifier);
        QVERIFY(area.scale > 100 && area.fitType == "custom");
        QVERIFY(QLineF(under(), before).length() < 0.001);
        turn(12000, Qt::ControlModifier);
        QCOMPARE(area.scale, 200.);
        // The server doesn't know these settings, so they stay when it sends the area again.
        Area again = *meeting.room.share.find("a");
        again.isHidden = true;
        area.isShowDrawingTools = false;
        area.isShowDrawingLayer = true;
        meeting.room.call("share", "updateShareAreas", {room::values(std::vector{again})});
        QTRY_VERIFY(area.hidden);
        QCOMPARE(area.scale, 200.);
        QVERIFY(!area.isShowDrawingTools && area.isShowDrawingLayer);
    }

    void pagesTurnForWhoeverMay() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        meeting.addPages("presentationP2F", threePages);
        QTRY_VERIFY(meeting.document() && meeting.document()->totalPages == 3);
        const QRectF place = meeting.seen<ZoomArea>()->place();
        QVERIFY(place.width() == meeting.seen<ZoomArea>()->width() ||
                place.height() == meeting.seen<ZoomArea>()->height());
        QVERIFY(meeting.user.press("List of slides"));
        auto *slides = static_cast<QListView *>(meeting.user.find("Slides"));
        QVERIFY(slides);
        QCOMPARE(slides->model()->rowCount(), 3);

        // After a click on the document's tab, the keys turn its pages.
        room.share.add({.type = Area::WHITEBOARD, .id = "b"});
        QTRY_COMPARE(meeting.tabs(), "Plan [Whiteboard 1]");
        meeting.bar()->tab(0)->click();
        test::type(&meeting.window(), Qt::Key_PageDown);
        QTRY_COMPARE(room.share.find("a")->page, 1);
        QTRY_COMPARE(slides->currentIndex().row(), 1);
        // Another participant turns the page.
        room.share.turnTo("a", 2);
        QTRY_COMPARE(slides->currentIndex().row(), 2);
        QCOMPARE(meeting.seen<QSpinBox>()->text(), "3 / 3");
        emit slides->clicked(slides->model()->index(0, 0));
        QTRY_COMPARE(room.share.find("a")->page, 0);
        // The participant turns pages faster than the server answers.
        room.hold("share.setCurrentPage");
        for (int page = 1; page <= 2; ++page) {
            test::type(&meeting.window(), Qt::Key_PageDown);
            QCOMPARE(slides->currentIndex().row(), page);
        }
        room.release("share.setCurrentPage");
        QTRY_COMPARE(room.share.find("a")->page, 2);
        meeting.seen<QSpinBox>()->setValue(2);
        QTRY_COMPARE(room.share.find("a")->page, 1);
        QTRY_COMPARE(slides->currentIndex().row(), 1);
        // A button that is held down turns page after page, also when answers from the server come meanwhile.
        auto *number = meeting.seen<QSpinBox>();
        const QPoint more(number->width() - 10, number->height() / 2);
        room.share.turnTo("a", 0);
        QTRY_COMPARE(number->value(), 1);
        QTest::mousePress(number, Qt::LeftButton, {}, more);
        QTRY_COMPARE(room.share.find("a")->page, 2);
        QTest::mouseRelease(number, Qt::LeftButton, {}, more);
        number->setValue(2);
        QTRY_COMPARE(room.share.find("a")->page, 1);
        QWheelEvent wheel({5, 5}, {}, {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(number, &wheel);
        QCOMPARE(number->value(), 2);
        QContextMenuEvent menu(QContextMenuEvent::Mouse, {5, 5}, number->mapToGlobal(QPoint(5, 5)));
        QApplication::sendEvent(number, &menu);
        QVERIFY(QApplication::activePopupWidget()); // it is open, but the program doesn't wait for it
        QApplication::activePopupWidget()->close();
        QWidget *const page = QApplication::focusWidget();
        slides->setFocus();
        test::type(&meeting.window(), Qt::Key_Up);
        QTRY_COMPARE(room.share.find("a")->page, 0);
        test::type(&meeting.window(), Qt::Key_Down);
        QTRY_COMPARE(room.share.find("a")->page, 1);
        // The keys of a presenter's remote control turn one page, wherever the last click was.
        for (QWidget *clicked : std::initializer_list<QWidget *>{slides, number}) {
            clicked->setFocus();
            test::type(&meeting.window(), Qt::Key_PageUp);
            QTRY_COMPARE(room.share.find("a")->page, 0);
            test::type(&meeting.window(), Qt::Key_PageDown);
            QTRY_COMPARE(room.share.find("a")->page, 1);
        }
        // What is typed with the text tool turns no page, also before there is a frame for the text.
        QVERIFY(meeting.user.press("Text"));
        page->setFocus();
        test::type(&meeting.window(), Qt::Key_Backspace);
        test::type(&meeting.window(), Qt::Key_PageDown);
        QTRY_COMPARE(room.share.find("a")->page, 2);
        room.share.turnTo("a", 1);
        QTRY_COMPARE(slides->currentIndex().row(), 1);

        room.permissions.grant(meeting.own(), sharing, false);
        QTRY_VERIFY(!meeting.seen<QSpinBox>()->isEnabled());
        room.forget();
        test::type(&meeting.window(), Qt::Key_PageDown);
        emit slides->clicked(slides->model()->index(0, 0));
        QCOMPARE(slides->currentIndex().row(), 1);
        QTest::qWait(50);
        QVERIFY(!room.commands().contains("share.setCurrentPage"));
        QCOMPARE(room.complaints(), QStringList());
    }

    void layersAreForEverybody() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        QTRY_VERIFY(meeting.user.find("Layers"));
        CommitPass::validateNow();
        QVERIFY(meeting.user.press("Layers"));
        const auto *layers = meeting.shareWindow()->findChild<desktop::LayerPanelView *>();
        auto *list = layers->findChild<QListView *>();
        // The number of layers, and which one is shown.
        const auto listed = [&] { return QPoint(list->model()->rowCount(), list->currentIndex().row()); };
        const auto stored = [&]() -> const room::Block & { return room.share.find("a")->blocks.at(0); };
        QCOMPARE(listed(), QPoint(1, 0));
        QVERIFY(meeting.user.press("New layer"));
        QCOMPARE(listed(), QPoint(2, 1));
        QTRY_COMPARE(stored().layers.size(), 2u);
        QTRY_COMPARE(stored().activeLayerId, stored().layers.back().id);

        // Another participant selects a layer.
        room.call("share", "changeActiveLayer", {"0", stored().layers[0].id});
        QTRY_COMPARE(listed(), QPoint(2, 0));
        room.forget();
        emit list->clicked(list->model()->index(1, 0));
        QCOMPARE(room.waitFor("share.changeActiveLayer").arguments[1], stored().layers[1].id);
        list->setFocus();
        test::type(&meeting.window(), Qt::Key_Delete);
        QVERIFY(meeting.user.press("Remove"));
        QTRY_COMPARE(stored().layers.size(), 1u);
        QCOMPARE(listed(), QPoint(1, 0));
        QVERIFY(meeting.user.press("Close the layers"));
        QVERIFY(!layers->isVisible());
        QCOMPARE(room.complaints(), QStringList());
    }

    // One view fills the whole screen. When another area is selected, it goes back to its place by itself.
    void aDesktopFillsTheScreen() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        ModelsFacade::getUserById("ann")->desktopStatus = userslist::UserVO::ON;
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        room.share.add({.type = Area::STREAM_DESKTOP, .id = "b", .userId = "ann"});
        QTRY_VERIFY(meeting.user.find("Full screen"));
        const QWidget *view = meeting.seen<share::ShareStreamDesktopView>();
        const QWidget *home = view->parentWidget()->parentWidget();
        const auto isFull = [&] {
            return view->parentWidget()->size() == meeting.window().size() &&
                   meeting.window().windowState() == Qt::WindowFullScreen;
        };
        QVERIFY(meeting.user.press("Full screen"));
        QTRY_VERIFY(isFull());
        const QImage menus = meeting.window().grab({0, 0, 100, 20}).toImage();
        QImage nothing(menus.size(), menus.format());
        nothing.fill(menus.pixelColor(0, 0));
        QCOMPARE(menus, nothing);
        test::type(&meeting.window(), Qt::Key_Escape);
        QVERIFY(!isFull());
        QCOMPARE(view->parentWidget()->parentWidget(), home);
        QVERIFY(meeting.user.press("Full screen"));
        QTRY_VERIFY(isFull());
        room.share.select("a");
        QTRY_VERIFY(!isFull());
        QVERIFY(meeting.seen<share::WhiteBoardExtended>());
    }

    void whoseDesktopIsChosen() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.share.add({.type = Area::DESKTOP, .id = "a"});
        QVERIFY(meeting.user.press("Nobody"));
        QTRY_VERIFY(meeting.window().findChild<desktop::AddUserDesktop *>());
        const auto *chooser = meeting.window().findChild<desktop::AddUserDesktop *>();
        emit chooser->findChild<desktop::UsersGrid *>()->buttonPressed(ModelsFacade::getUserById("ann"), {});
        QTRY_COMPARE(meeting.title(), "Ann & <b> - Desktop");
        QCOMPARE(room.complaints(), QStringList());
    }

    void aDocumentThatIsNotLoadedCantBeSaved() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        meeting.addPages("document", "no document");
        QTRY_VERIFY(meeting.user.sees("This document could not be loaded."));
        const QWidget *save = meeting.user.find("Save as a picture");
        QVERIFY(save && !save->isEnabled());
    }

    // The picture of the page is saved in the format that the file's name says.
    void aPageIsSaved_data() {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("file");
        QTest::addColumn<QByteArray>("format");
        QTest::newRow("as suggested") << ""
                                      << "Q1_Q2_1.jpg" << QByteArray("jpeg");
        QTest::newRow("another format") << "a.bmp"
                                        << "a.bmp" << QByteArray("bmp");
        QTest::newRow("without an ending") << "a"
                                           << "a.png" << QByteArray("png");
        QTest::newRow("an ending of something else") << "a.doc"
                                                     << "a.doc.png" << QByteArray("png");
    }
    void aPageIsSaved() {
        QFETCH(QString, name);
        QFETCH(QString, file);
        Meeting meeting;
        QVERIFY(meeting.entered && meeting.opensRedPage());
        const room::Resource renamed{.id = "plan",
                                     .convertStatus = "converted",
                                     .name = "Q1/Q2",
                                     .path = "files/plan",
                                     .type = "document"};
        meeting.room.call("resources", "updateResource", {room::values(renamed)});
        QTRY_COMPARE(meeting.title(), "Q1/Q2");
        QFileDialog *dialog = meeting.savePage();
        QVERIFY(dialog);
        QTemporaryDir folder;
        const QString suggested = QFileInfo(dialog->selectedFiles().value(0)).fileName();
        dialog->findChild<QLineEdit *>()->setText(folder.filePath(name.isEmpty() ? suggested : name));
        QMetaObject::invokeMethod(dialog, "accept");
        QImageReader reader(folder.filePath(file));
        QTEST(reader.format(), "format");
        const QImage picture = reader.read();
        QVERIFY(picture.pixelColor(picture.width() - 5, 5).red() > 250);
    }

    void aTabMayCloseWhileItsPageIsSaved() {
        Meeting meeting;
        QVERIFY(meeting.entered && meeting.opensRedPage());
        QFileDialog *dialog = meeting.savePage();
        QTemporaryDir folder;
        QFile old(folder.filePath("old.png"));
        QVERIFY(dialog && old.open(QFile::WriteOnly));
        dialog->findChild<QLineEdit *>()->setText(old.fileName());
        QTimer::singleShot(0, dialog, [&] {
            auto *question = dialog->findChild<QMessageBox *>(); // whether to replace the old file
            QVERIFY(question);
            meeting.room.share.remove("a");
            QTRY_VERIFY(!meeting.user.find("Save as a picture"));
            question->button(QMessageBox::Yes)->click();
        });
        QMetaObject::invokeMethod(dialog, "accept");
        QVERIFY(QImageReader(old.fileName()).canRead());
    }

    void aFullDiskLeavesTheOldPicture() {
        Meeting meeting;
        QVERIFY(meeting.entered && meeting.opensRedPage());
        QFileDialog *dialog = meeting.savePage();
        QTemporaryDir folder;
        QFile old(folder.filePath("old.png"));
        QVERIFY(dialog && old.open(QFile::ReadWrite) && old.write("old") == 3 && old.flush());
        {
            const test::FullDisk disk;
            emit dialog->fileSelected(old.fileName());
        }
        QTRY_VERIFY(meeting.user.sees("The file \"old.png\" could not be saved."));
        QFile kept(old.fileName());
        QVERIFY(kept.open(QFile::ReadOnly));
        QCOMPARE(kept.readAll(), QByteArray("old"));
    }

    void aBannerIsWrittenForEverybody() {
        Meeting meeting;
        QVERIFY(meeting.entered);
        Room &room = meeting.room;
        room.share.add({.type = Area::BANNER, .id = "a", .text = "Welcome", .link = "https://a.example/"});
        const auto stored = [&]() -> const Area & { return *room.share.find("a"); };
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_VERIFY(qobject_cast<QPlainTextEdit *>(QApplication::focusWidget()));
        auto *editor = static_cast<QPlainTextEdit *>(QApplication::focusWidget());
        QTest::keyClicks(editor, " back");
        QVERIFY(meeting.user.press("Write a text")); // the second press ends the editing
        QTRY_COMPARE(stored().text, "Welcome back");
        QTRY_VERIFY(!editor->isVisible() && meeting.user.sees("Welcome back"));
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_COMPARE(QApplication::focusWidget(), editor);
        QTest::mouseClick(editor->viewport(), Qt::RightButton); // for example to paste
        QTest::keyClicks(editor, "!");
        QTest::mouseClick(meeting.bar(), Qt::LeftButton, {}, meeting.bar()->rect().bottomRight());
        QTRY_COMPARE(stored().text, "Welcome back!");

        // A click beside the size ends its input, too.
        auto *size = meeting.seen<QSpinBox>();
        size->setFocus();
        QTest::keyClick(size, Qt::Key_Up);
        QTest::mouseClick(meeting.bar(), Qt::LeftButton, {}, meeting.bar()->rect().bottomRight());
        QTRY_COMPARE(stored().fontSize, 13);

        const auto lead = [&](const QString &to) {
            if (!meeting.user.press("Where the banner leads"))
                return false;
            auto *line = qobject_cast<QLineEdit *>(QApplication::focusWidget());
            if (!line)
                return false;
            line->setText(to);
            return meeting.user.press("Save");
        };
        QVERIFY(lead("b.example"));
        QTRY_COMPARE(stored().link, "http://b.example");
        QVERIFY(lead(""));
        QTRY_COMPARE(stored().link, "");

        // Two changes over a slow line: the second one keeps the first.
        room.hold("share.updateShareArea");
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_COMPARE(QApplication::focusWidget(), editor);
        QTest::keyClicks(editor, "!");
        QVERIFY(meeting.user.press("Write a text"));
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_COMPARE(QApplication::focusWidget(), editor);
        QCOMPARE(editor->toPlainText(), "Welcome back!!");
        QVERIFY(meeting.user.press("Write a text"));
        QVERIFY(lead("c.example"));
        room.release("share.updateShareArea");
        QTRY_COMPARE(stored().link, "http://c.example");
        QCOMPARE(stored().text, "Welcome back!!");

        // Another host writes while this one looks at the input without typing.
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_COMPARE(QApplication::focusWidget(), editor);
        const auto banner =
            share::ShareModule::getInstance().model()->getShareAreaById<share::BannerShareArea>("a");
        Area other = stored();
        other.text = "Hello";
        room.call("share", "updateShareAreas", {room::values(std::vector{other})});
        QTRY_COMPARE(banner->text(), "Hello");
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_VERIFY(!editor->isVisible() && meeting.user.sees("Hello"));
        QCOMPARE(stored().text, "Welcome back!!"); // nothing was sent

        // If the server refuses the text, the participant sees the banner as everybody does.
        room.fail("share.updateShareArea");
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_COMPARE(QApplication::focusWidget(), editor);
        QTest::keyClicks(editor, "?");
        QVERIFY(meeting.user.press("Write a text"));
        QTRY_VERIFY(!editor->isVisible() && meeting.user.sees("Hello"));
        QCOMPARE(room.complaints(), QStringList());
    }
};

PALVANT_SUITE(ShareWindowTest)
#include "ShareWindowTest.moc"
