#include "lib/popups/AlertEX.h"
#include "lib/popups/KeyboardManager.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/RoundedTextInput.h"
#include "support/Screen.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

struct Window : test::Screen {
    Window() { KeyboardManager::instance().setStage(this); }
    ~Window() override { KeyboardManager::instance().setStage(nullptr); }
};

// While this object exists, no timer runs out. So what happens meanwhile happens at the same moment, also on
// a busy computer.
class Standstill final : public QObject {
public:
    Standstill() { qApp->installEventFilter(this); }

private:
    bool eventFilter(QObject *, QEvent *event) override { return event->type() == QEvent::Timer; }
};

// A closed box is deleted when it has faded out.
bool isOpen(const QPointer<AlertEX> &box) {
    return box && box->isOpen();
}

} // namespace

class AlertTest : public QObject {
    Q_OBJECT

    QStringList log;
    int boxes = 0;

    AlertEX *box(Alert alert = {}) {
        alert.message = "Text";
        alert.kind = QString::number(++boxes);
        alert.title = "Title";
        if (!alert.closeHandler)
            alert.closeHandler = [this](AlertEX::Flag flag) { log << QString("close handler %1").arg(flag); };
        alert.okHandler = [this] { log << "ok handler"; };
        alert.noHandler = [this] { log << "no handler"; };
        AlertEX *box = AlertEX::show(alert);
        connect(box, &PopUp::closed, this, [this](bool commit) { log << QString("closed %1").arg(commit); });
        QCoreApplication::processEvents();
        return box;
    }

private slots:
    void init() { log.clear(); }

    void everyWayToClose_data() {
        QTest::addColumn<Alert>("alert");
        QTest::addColumn<std::function<void(AlertEX *)>>("act");
        QTest::addColumn<QStringList>("expected");
        const auto row = [](const char *name, const Alert &alert, std::function<void(AlertEX *)> act,
                            const QStringList &expected) { QTest::newRow(name) << alert << act << expected; };
        const auto escape = [](AlertEX *box) { test::type(box, Qt::Key_Escape); };
        row("ok", {}, [](AlertEX *box) { test::tap(box->okButton); },
            {"close handler 1", "ok handler", "closed 0"});
        row("no", {.buttons = AlertEX::OK | AlertEX::NO}, [](AlertEX *box) { test::tap(box->noButton); },
            {"close handler 2", "no handler", "closed 0"});
        row("enter", {}, [](AlertEX *box) { test::type(box, Qt::Key_Return); },
            {"close handler 1", "ok handler", "closed 0"});
        row("escape calls the close handler alone", {}, escape, {"close handler 1", "closed 0"});
        row("escape with a cancel handler", {.cancelHandler = [] { QFAIL("called"); }}, escape,
            {"close handler 4", "closed 0"});
        row("escape cancels a question",
            {.buttons = AlertEX::OK | AlertEX::CANCEL, .cancelHandler = [this] { log << "cancel handler"; }},
            escape, {"close handler 4", "cancel handler", "closed 0"});
        row("close", {}, [](AlertEX *box) { box->close(); }, {"closed 0"});
        row("leaving the room", {}, [](AlertEX *) { PopUpLayer::closeAllPopUps(); }, {"closed 0"});
        row("once", {},
            [=](AlertEX *box) {
                box->okButton->click();
                box->okButton->click();
                escape(box);
                box->close(true);
            },
            {"close handler 1", "ok handler", "closed 0"});
        row("a handler that fails",
            {.closeHandler = [](AlertEX::Flag) { throw std::runtime_error("failed"); }},
            [](AlertEX *box) { box->okButton->click(); }, {"ok handler", "closed 0"});
    }
    void everyWayToClose() {
        QFETCH(Alert, alert);
        QFETCH(std::function<void(AlertEX *)>, act);
        QFETCH(QStringList, expected);
        Window window;
        const QPointer<AlertEX> open = box(alert);
        act(open);
        QTRY_VERIFY(!open);
        QCOMPARE(log, expected);
    }

    void aHandlerCanOpenAnotherBoxOrCloseAll() {
        Window window;
        QPointer<AlertEX> next;
        AlertEX *first = box({.closeHandler = [&](AlertEX::Flag) { next = box(); }});
        first->okButton->click();
        QVERIFY(next && next->isOpen());
        QCOMPARE(window.popUp<AlertEX>(), next);
        QVERIFY(next->isAncestorOf(QApplication::focusWidget()) || QApplication::focusWidget() == next);

        QTRY_VERIFY(log.contains("closed 0")); // the first box
        auto *settings = new PopUp;
        QSignalSpy closed(settings, &PopUp::closed);
        settings->open(nullptr, true);
        AlertEX *last = box({.closeHandler = [](AlertEX::Flag) { PopUpLayer::closeAllPopUps(); }});
        log.clear();
        last->okButton->click();
        QVERIFY(window.layer.popUps().isEmpty());
        QTRY_COMPARE(closed.size(), 1);
        QCOMPARE(closed[0][0], QVariant(false));
        QTRY_COMPARE(log, QStringList({"ok handler", "closed 0", "closed 0"}));
    }

    void escapeClosesOnlyTheTopmostBox() {
        Window window;
        const QPointer<AlertEX> lower = box();
        const QPointer<AlertEX> stubborn = box({.buttons = {}});
        const QPointer<AlertEX> upper = box();
        test::type(&window, Qt::Key_Escape);
        QVERIFY(!isOpen(upper) && isOpen(stubborn));
        test::type(&window, Qt::Key_Escape);
        QVERIFY(isOpen(stubborn) && isOpen(lower));
        stubborn->close();
        test::type(&window, Qt::Key_Escape);
        QVERIFY(!isOpen(lower));
    }

    void escapeLeavesWhatNeedsAnAnswer_data() {
        QTest::addColumn<Alert>("alert");
        QTest::addColumn<bool>("closes");
        const AlertEX::Flags question = AlertEX::OK | AlertEX::CANCEL;
        QTest::newRow("notice") << Alert{} << true;
        QTest::newRow("notice that leads on") << Alert{.okHandler = [] {}} << true;
        QTest::newRow("question") << Alert{.buttons = question} << true;
        QTest::newRow("question without Cancel") << Alert{.buttons = AlertEX::OK | AlertEX::NO} << false;
        QTest::newRow("input without Cancel") << Alert{.request = ""} << false;
        QTest::newRow("notice by itself") << Alert{.comesByItself = true} << true;
        QTest::newRow("notice by itself that leads on")
            << Alert{.comesByItself = true, .okHandler = [] {}} << false;
        QTest::newRow("question by itself") << Alert{.comesByItself = true, .buttons = question} << false;
    }
    void escapeLeavesWhatNeedsAnAnswer() {
        QFETCH(Alert, alert);
        QFETCH(bool, closes);
        Window window;
        for (const bool isPhone : {false, true}) {
            std::optional<Standstill> moment(std::in_place);
            const QPointer<AlertEX> box = AlertEX::show(alert);
            QCoreApplication::processEvents();
            if (alert.comesByItself)
                QVERIFY(box->handleBack() && isOpen(box)); // the key was meant for what lies below
            moment.reset();
            QTRY_VERIFY(test::isReached(box->okButton));
            if (isPhone)
                QCOMPARE(box->handleBack(), closes);
            else
                test::type(&window, Qt::Key_Escape);
            QCOMPARE(isOpen(box), !closes);
            PopUpLayer::closeAllPopUps();
        }
    }

    void enterPressesTheHighlightedButtonOfAReadQuestion() {
        Window window;
        std::optional<Standstill> moment(std::in_place);
        const QPointer<AlertEX> bare = box({.buttons = {}});
        const QPointer<AlertEX> question = box({.buttons = AlertEX::OK | AlertEX::CANCEL});
        test::type(&window, Qt::Key_Return);
        QVERIFY(isOpen(question));
        moment.reset();
        QTRY_VERIFY((test::type(&window, Qt::Key_Return), !isOpen(question)));
        QCOMPARE(log, QStringList({"close handler 1", "ok handler"}));
        QTest::qWait(600);
        test::type(&window, Qt::Key_Return);
        QVERIFY(isOpen(bare));
    }

    void aHeldKeyDoesNotAnswer() {
        Window window;
        const QPointer<AlertEX> box = this->box();
        QKeyEvent again(QEvent::KeyPress, Qt::Key_Return, {}, "\r", true);
        QApplication::sendEvent(box, &again);
        QVERIFY(isOpen(box));
    }

    void anInputKeepsTheKeyboard() {
        Window window;
        const AlertEX *box = this->box({.request = ""});
        QVERIFY(box->requestInput->hasFocus());
        QTest::qWait(600);
        QVERIFY(box->requestInput->hasFocus());
    }

    // Whoever is writing when a box comes ends the line with Enter before they see the box.
    void enterAfterALetterDoesNotAnswer() {
        Window window;
        const QPointer<AlertEX> box = this->box({.comesByItself = true});
        QTRY_COMPARE(QApplication::focusWidget(), box.data()); // the participant has paused, and goes on
        std::optional<Standstill> moment(std::in_place);
        test::type(&window, Qt::Key_A);
        test::type(&window, Qt::Key_Return);
        QVERIFY(isOpen(box));
        moment.reset();
        QTRY_VERIFY(test::isReached(box->okButton));
        test::type(&window, Qt::Key_Return);
        QVERIFY(!isOpen(box));
    }

    // A tap on "Send" must not turn on the microphone because a host asks for it just then.
    void aBoxThatComesByItselfTakesNoAnswerAtOnce() {
        Window window;
        std::optional<Standstill> moment(std::in_place);
        const QPointer<AlertEX> lower = box({.comesByItself = true});
        const QPointer<AlertEX> upper = box({.comesByItself = true});
        const auto answer = [&window](AlertEX *box) {
            test::tap(box->okButton);
            for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Escape, Qt::Key_Tab, Qt::Key_Space})
                test::type(&window, key);
            QCoreApplication::processEvents();
        };
        answer(upper);
        QVERIFY(isOpen(upper));
        moment.reset();
        QTRY_VERIFY(test::isReached(upper->okButton));
        moment.emplace();
        answer(upper);
        answer(lower);
        QVERIFY(!isOpen(upper) && isOpen(lower));
        moment.reset();
        QTRY_VERIFY(test::isReached(lower->okButton));
        answer(lower);
        QVERIFY(!isOpen(lower));
    }

    // A host takes back a question that lies under another one.
    void aBoxInSightTakesAnswersAlsoWhenOneBelowCloses() {
        Window window;
        const QPointer<AlertEX> lower = box({.comesByItself = true});
        const QPointer<AlertEX> upper = box({.comesByItself = true});
        QTRY_VERIFY(test::isReached(upper->okButton));
        lower->close();
        test::tap(upper->okButton);
        QVERIFY(!isOpen(upper));
    }

    // A notice comes in the middle of a line: the line is written to its end, and then the notice is read.
    void aBoxThatComesByItselfWaitsForWhoeverTypes_data() {
        QTest::addColumn<bool>("isPhone");
        QTest::newRow("keys") << false;
        QTest::newRow("soft keyboard") << true;
    }
    void aBoxThatComesByItselfWaitsForWhoeverTypes() {
        QFETCH(bool, isPhone);
        Window window;
        if (isPhone)
            KeyboardManager::instance().setStage(nullptr);
        QLineEdit line(&window);
        line.show();
        QSignalSpy sent(&line, &QLineEdit::returnPressed);
        QPointer<AlertEX> box;
        const auto write = [&] {
            PopUpLayer::closeAllPopUps();
            line.clear();
            line.setFocus();
            sent.clear();
            box = this->box({.comesByItself = true});
            for (int i = 0; i < 10; ++i) { // longer than half a second
                QInputMethodEvent letter;
                letter.setCommitString("a");
                if (isPhone)
                    QApplication::sendEvent(QApplication::focusWidget(), &letter);
                else
                    test::type(&window, Qt::Key_A);
                QTest::qWait(60);
            }
            test::type(&window, Qt::Key_Return);
            return line.text() == QString(10, 'a');
        };
        // On a busy computer, half a second may pass between two letters. Then the line is written once more.
        QTRY_VERIFY(write());
        QCOMPARE(sent.size(), 1);
        QVERIFY(isOpen(box));
        QTRY_COMPARE(QApplication::focusWidget(), box.data());
        test::type(&window, Qt::Key_Return);
        QVERIFY(!isOpen(box));
        QCOMPARE(QApplication::focusWidget(), &line);
    }

    void aNewBoxReplacesTheSameOlderOne() {
        Window window;
        const auto said = [&](const Alert &alert) {
            AlertEX::show(alert);
            QStringList all;
            for (PopUp *open : window.layer.popUps())
                all += static_cast<AlertEX *>(open)->messageDisplay->toPlainText();
            return all.join(", ");
        };
        QCOMPARE(said({.message = "Sent"}), "Sent");
        QCOMPARE(said({.message = "Off, says Ann", .kind = "off"}), "Sent, Off, says Ann");
        QCOMPARE(said({.message = "Sent"}), "Off, says Ann, Sent");
        QCOMPARE(said({.message = "Off, says Bea", .kind = "off"}), "Sent, Off, says Bea");
        QCOMPARE(said({.message = "Sent", .title = "Log"}), "Sent, Off, says Bea, Sent");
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
        QCOMPARE(shown(box()), QStringList{"Ok"});
        const AlertEX::Flags all = AlertEX::OK | AlertEX::NO | AlertEX::CANCEL;
        QCOMPARE(shown(box({.buttons = all, .okLabel = "", .noLabel = "Never"})),
                 QStringList({"", "Never", "Cancel"}));
        QCOMPARE(shown(box({.buttons = {}})), QStringList());

        AlertEX *chosen = box({.buttons = all, .focused = AlertEX::CANCEL});
        QTRY_COMPARE(QApplication::focusWidget(), chosen->cancelButton);
        QVERIFY(window.testAttribute(Qt::WA_KeyboardFocusChange));
    }

    void buttonsThatDontFitStandBelowEachOther() {
        Window window;
        AlertEX *box = this->box({.buttons = AlertEX::OK | AlertEX::CANCEL, .okLabel = QString(60, 'w')});
        QVERIFY(box->okButton->geometry().bottom() < box->cancelButton->geometry().top());
        QCOMPARE(box->okButton->width(), box->cancelButton->width());
        window.resize(2000, window.height());
        QCOMPARE(box->okButton->geometry().top(), box->cancelButton->geometry().top());
        QVERIFY(box->cancelButton->geometry().right() < box->okButton->geometry().left());
        QCOMPARE(box->cancelButton->width(), box->cancelButton->sizeHint().width());
    }

    void asksForAText() {
        Window window;
        QString typed;
        AlertEX *prompt = AlertEX::show({.buttons = AlertEX::OK | AlertEX::CANCEL,
                                         .request = "http://old",
                                         .isTextNeeded = true,
                                         .okHandler = [&](const QString &text) { typed = text; }});
        QVERIFY(prompt->requestInput->isVisible() && !prompt->messageDisplay->isVisible());
        QCOMPARE(prompt->requestInput->text(), "http://old");
        prompt->setMessage("Type it");
        QVERIFY(prompt->messageDisplay->isVisible());
        prompt->requestInput->setText(" ");
        test::type(&window, Qt::Key_Return);
        QVERIFY(prompt->isOpen());
        prompt->requestInput->setText("http://new");
        prompt->okButton->click();
        QCOMPARE(typed, "http://new");
    }

    void screenReadersReadTheBox() {
        Window window;
        AlertEX *box = AlertEX::show({.message = "A <b>bold</b> text", .title = "<i>Title</i>"});
        QCOMPARE(box->titleDisplay->text(), "<i>Title</i>");
        QAccessibleInterface *heard = QAccessible::queryAccessibleInterface(box);
        QCOMPARE(heard->role(), QAccessible::AlertMessage);
        QCOMPARE(heard->text(QAccessible::Name), "<i>Title</i>");
        QCOMPARE(heard->text(QAccessible::Description), "A bold text");
        box->setMessage("Another");
        QCOMPARE(heard->text(QAccessible::Description), "Another");
    }

    void theTitleBarDragsTheBox() {
        Window window;
        AlertEX *box = this->box();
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
    }
};

PALVANT_SUITE(AlertTest)
#include "AlertTest.moc"
