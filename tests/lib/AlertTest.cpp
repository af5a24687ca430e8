#include "lib/popups/KeyboardManager.h"
#include "lib/popups/MobileAlertEX.h"
#include "lib/popups/ModalSkinnablePopUpContainer.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/RoundedTextInput.h"
#include "support/Screen.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

const QStringList okAndCancel{AlertEX::OK, AlertEX::CANCEL};

struct Window : test::Screen {
    Window() { KeyboardManager::instance().setStage(this); }
    ~Window() override { KeyboardManager::instance().setStage(nullptr); }
};

} // namespace

class AlertTest : public QObject {
    Q_OBJECT

    QStringList log;

    AlertEX *box(const QStringList &buttons, bool mobile = false) {
        const auto show = mobile ? &MobileAlertEX::show : &AlertEX::show;
        AlertEX *box = show("Text", "Title", true, {}, buttons, {}, {});
        box->closeHandler = [=, this](const QString &flag) {
            log << "close handler " + flag + (box->isShaded() ? ", shaded" : "");
        };
        box->okHandler = [=, this] {
            log << QString("ok handler, box %1").arg(box->isOpen() ? "open" : "closed");
        };
        box->noHandler = [this] { log << "no handler"; };
        connect(box, &PopUp::closed, this, [this](bool commit) { log << QString("closed %1").arg(commit); });
        QCoreApplication::processEvents();
        return box;
    }

private slots:
    void init() { log.clear(); }

    void everyWayToClose_data() {
        QTest::addColumn<bool>("mobile");
        QTest::addColumn<std::function<void(AlertEX *)>>("act");
        QTest::addColumn<QStringList>("expected");
        const auto row = [](const char *name, bool mobile, std::function<void(AlertEX *)> act,
                            const QStringList &expected) {
            QTest::newRow(name) << mobile << act << expected;
        };
        const auto escape = [](AlertEX *box) { test::type(box, Qt::Key_Escape); };
        row("ok", false, [](AlertEX *box) { test::tap(box->okButton); },
            {"close handler ok, shaded", "ok handler, box closed", "closed 0"});
        row("ok on the phone", true, [](AlertEX *box) { test::tap(box->okButton); },
            {"close handler ok", "ok handler, box closed", "closed 0"});
        row("no", false,
            [](AlertEX *box) {
                box->noButton->show();
                test::tap(box->noButton);
            },
            {"close handler no, shaded", "no handler", "closed 0"});
        row("enter", false, [](AlertEX *box) { test::type(box, Qt::Key_Return); },
            {"close handler ok, shaded", "ok handler, box closed", "closed 0"});
        row("escape", false, escape, {"close handler ok, shaded", "closed 0"});
        row("escape with a cancel handler", false,
            [=](AlertEX *box) {
                box->cancelHandler = [] { QFAIL("escape calls the close handler alone"); };
                escape(box);
            },
            {"close handler cancel, shaded", "closed 0"});
        row("close", true, [](AlertEX *box) { box->close(); }, {"closed 0"});
        row("once", false,
            [=](AlertEX *box) {
                box->okButton->click();
                box->okButton->click();
                escape(box);
                box->close(true);
            },
            {"close handler ok, shaded", "ok handler, box closed", "closed 0"});
        row("closed by its own handler", false,
            [](AlertEX *box) {
                box->closeHandler = [=](const QString &) { box->close(true); };
                box->okButton->click();
            },
            {"ok handler, box closed", "closed 1"});
        row("a handler that fails", false,
            [](AlertEX *box) {
                box->closeHandler = [=](const QString &) { throw std::runtime_error("failed"); };
                box->okButton->click();
            },
            {"ok handler, box closed", "closed 0"});
    }
    void everyWayToClose() {
        QFETCH(bool, mobile);
        QFETCH(std::function<void(AlertEX *)>, act);
        QFETCH(QStringList, expected);
        Window window;
        const QPointer<AlertEX> alert = box({AlertEX::OK}, mobile);
        act(alert);
        QTRY_VERIFY(!alert);
        QCOMPARE(log, expected);
    }

    void aHandlerOpensTheNextBoxOrClosesAll() {
        Window window;
        QPointer<AlertEX> next;
        AlertEX *first = box({AlertEX::OK}, true);
        first->closeHandler = [&](const QString &) { next = box({AlertEX::OK}, true); };
        first->okButton->click();
        QVERIFY(next && next->isOpen());
        QCOMPARE(window.popUp<AlertEX>(), next);
        QVERIFY(next->isAncestorOf(QApplication::focusWidget()) || QApplication::focusWidget() == next);

        AlertEX *last = box({AlertEX::OK}, true);
        auto *settings = new ModalSkinnablePopUpContainer;
        QSignalSpy closed(settings, &PopUp::closed);
        settings->open(nullptr, true);
        log.clear();
        last->closeHandler = [](const QString &) { MobilePopUpManager::closeAllPopUps(); };
        last->okButton->click();
        QVERIFY(window.layer.popUps().isEmpty());
        QTRY_COMPARE(closed.size(), 1);
        QCOMPARE(closed[0][0], QVariant(false));
        QTRY_COMPARE(log, QStringList({"ok handler, box closed", "closed 0", "closed 0", "closed 0"}));
        MobilePopUpManager::closeAllPopUps();
    }

    void escapeIsForTheTopmostBox() {
        Window window;
        AlertEX *lower = box({AlertEX::OK});
        AlertEX *upper = box({AlertEX::OK});
        test::type(&window, Qt::Key_Escape);
        QVERIFY(!upper->isOpen() && lower->isOpen());
        lower->escClose = false;
        test::type(&window, Qt::Key_Escape);
        QVERIFY(lower->isOpen());
        AlertEX *question = box(okAndCancel);
        test::type(&window, Qt::Key_Escape);
        test::type(&window, Qt::Key_Return);
        QVERIFY(question->isOpen() && lower->isOpen());
        question->close();
        lower->escClose = true;
        test::type(&window, Qt::Key_Escape);
        QVERIFY(!lower->isOpen());
    }

    void buttonsAndTheirLabels() {
        Window window;
        const auto shown = [](AlertEX *box) {
            QStringList labels;
            for (Button *button : {box->okButton, box->noButton, box->cancelButton}) {
                if (button->isVisible())
                    labels << button->text();
            }
            return labels;
        };
        AlertEX *before = AlertEX::show("Text");
        QCOMPARE(shown(before), QStringList{"Ok"});
        const auto restore = qScopeGuard([] { AlertEX::defaultOkLabel = "Ok"; });
        AlertEX::defaultOkLabel = "Хорошо";
        QCOMPARE(shown(before), QStringList{"Ok"});
        AlertEX *all = AlertEX::show("Text", {}, false, {}, QStringList{"cancel", "no", "ok", "ok", "none"});
        QCOMPARE(shown(all), QStringList({"Хорошо", "No", "Cancel"}));
        all->setOkLabel("");
        QCOMPARE(shown(all), QStringList({"", "No", "Cancel"}));
        for (const QStringList &none : {QStringList{}, QStringList{AlertEX::WITHOUT_BUTTONS}})
            QCOMPARE(shown(AlertEX::show("Text", {}, false, {}, none)), QStringList{});

        AlertEX *chosen = AlertEX::show("Text", {}, true, {}, okAndCancel, AlertEX::CANCEL);
        QTRY_COMPARE(QApplication::focusWidget(), chosen->cancelButton);
        QVERIFY(window.testAttribute(Qt::WA_KeyboardFocusChange));
    }

    void asksForALine() {
        Window window;
        AlertEX *prompt = AlertEX::show({}, "Server address", true, {}, okAndCancel);
        prompt->setRequest(true);
        prompt->setRequestMessage("http://old");
        QVERIFY(!prompt->requestInput->isVisible());
        CommitPass::validateNow();
        QVERIFY(prompt->requestInput->isVisible() && !prompt->messageDisplay->isVisible());
        QCOMPARE(prompt->requestInput->text(), "http://old");
        prompt->setMessage("Type it");
        prompt->requestInput->setText("http://new");
        prompt->setTextAlign("center");
        CommitPass::validateNow();
        QVERIFY(prompt->messageDisplay->isVisible());
        QString typed;
        prompt->okHandler = [&](const QString &text) { typed = text; };
        prompt->okButton->click();
        QCOMPARE(typed, "http://new");
    }

    void screenReadersKnowIt() {
        Window window;
        AlertEX *box = AlertEX::show("A <b>bold</b> text", "<i>Title</i>", true);
        QCOMPARE(box->titleDisplay->text(), "<i>Title</i>");
        QAccessibleInterface *heard = QAccessible::queryAccessibleInterface(box);
        QCOMPARE(heard->role(), QAccessible::AlertMessage);
        QCOMPARE(heard->text(QAccessible::Name), "<i>Title</i>");
        QCOMPARE(heard->text(QAccessible::Description), "A bold text");
        box->setMessage("Another");
        QCOMPARE(heard->text(QAccessible::Description), "Another");
    }

    void itsTitleDragsItInTheWindow() {
        Window window;
        AlertEX *box = AlertEX::show("Text", "Title");
        const QPoint start = box->pos();
        const auto drag = [&](const QPoint &by) {
            const QPoint from = box->titleDisplay->mapTo(&window, QPoint(3, 3));
            QTest::mousePress(window.windowHandle(), Qt::LeftButton, {}, from);
            QTest::mouseMove(window.windowHandle(), from + by);
            QTest::mouseRelease(window.windowHandle(), Qt::LeftButton, {}, from + by);
        };
        drag({20, -30});
        QCOMPARE(box->pos(), start + QPoint(20, -30));
        drag({1000, 1000});
        QCOMPARE(box->geometry().bottomRight(), window.rect().bottomRight());
        box->isDraggable = false;
        drag({-20, -20});
        QCOMPARE(box->geometry().bottomRight(), window.rect().bottomRight());
    }
};

PALVANT_SUITE(AlertTest)
#include "AlertTest.moc"
