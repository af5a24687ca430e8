#include "platform/widgets/LongText.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/TextAreaExtended.h"
#include "support/Input.h"
#include "support/Suite.h"

#include <ctime>

using namespace palvant;

// How long the program computes to show this text in an input, a label and a message.
static double secondsToShow(const QString &text) {
    QWidget window;
    auto *column = new QVBoxLayout(&window);
    auto *input = new TextAreaExtended(5);
    auto *label = new Label("muted");
    auto *message = new RichText;
    label->setWordWrap(true);
    for (QWidget *part : std::initializer_list<QWidget *>{input, label, message})
        column->addWidget(part);
    test::show(window);
    const std::clock_t before = std::clock();
    input->insertPlainText(text);
    label->setText(text);
    message->setMarkup(text);
    window.resize(600, 300);
    QCoreApplication::processEvents();
    const double seconds = double(std::clock() - before) / CLOCKS_PER_SEC;
    [&] { QCOMPARE(input->toPlainText(), text); }();
    return seconds;
}

class LongTextTest final : public QObject {
    Q_OBJECT

private slots:
    // It takes up to twice as long as prose of the same length. Without LongText, it takes 15 times as long.
    void aVeryLongWordDoesntStopTheProgram() {
        const double prose = secondsToShow(QString("Good to see you all now ").repeated(12'000));
        const double word = secondsToShow(QString("iVBORw0KGgoAAAANSUhEUgAA").repeated(12'000));
        QCOMPARE_LT(word, 6 * prose);
    }

    void linesBreakBetweenWords_data() {
        QTest::addColumn<QString>("text");
        QTest::addColumn<bool>("breaksBetweenWords");
        QTest::newRow("usual") << QString("Good to see you all. ").repeated(500) << true;
        QTest::newRow("Chinese") << QString("大家好，").repeated(500) << true;
        QTest::newRow("a long word at the end") << "Look: " + QString(5000, 'a') << false;
        QTest::newRow("a long word before others") << QString(5000, 'a') + " and more" << false;
    }
    void linesBreakBetweenWords() {
        QFETCH(QString, text);
        QTEST(wrapModeFor(text) == QTextOption::WrapAtWordBoundaryOrAnywhere, "breaksBetweenWords");
    }

    void aCutTextEndsWithAWholeCharacter() {
        const QString faces = QString("😀").repeated(longestShown);
        QCOMPARE(shownPart('a' + faces), 'a' + faces.left(longestShown - 2) + "…");
    }
};

PALVANT_SUITE(LongTextTest)
#include "LongTextTest.moc"
