/*
 * Checks the helpers for texts, numbers, lists and dates, and the wrapper that runs another
 * program. Many cases are table rows whose result is already computed while the data function
 * runs, so that the test function only compares it. Other tests work step by step on one list, or
 * draw random values often enough to see the whole range. The last one starts real programs
 * through a shell and collects their output, their exit codes and the reported failures.
 */
#include "lib/utils/Utils.h"
#include "lib/log/Guard.h"
#include "lib/utils/ArrayUtilities.h"
#include "lib/utils/ZelvoraNativeProcess.h"
#include "support/Suite.h"

#include <cmath>

using namespace palvant;

namespace {

// Collects what the base class reports. Output can come in pieces and is therefore appended, and
// each run adds one exit code, also a run that could not start.
class Program final : public ZelvoraNativeProcess {
public:
    using ZelvoraNativeProcess::ZelvoraNativeProcess;
    QString output;
    QList<int> exits;

private:
    void outputHandler(const QString &text) override { output += text; }
    void exitHandler(int exitCode) override { exits += exitCode; }
};

class Item final : public Record {};

} // namespace

class UtilsTest : public QObject {
    Q_OBJECT

private slots:
    void makesTexts_data() {
        QTest::addColumn<QString>("made");
        QTest::addColumn<QString>("expected");
        const auto row = [](const QString &made, const QString &expected) {
            // The expected text also names the row. It goes in through "%s", because addRow()
            // reads its first argument as a format and would misread a percent sign.
            QTest::addRow("%s", qPrintable(expected)) << made << expected;
        };
        // Blanks around a line break go as well as those at the ends, and a no-break space counts
        // as a blank.
        row(Utils::trim(" \u00A0a b \n  c\t"), "a b\nc");
        row(Utils::trim("a\n\nb"), "ab");
        row(NumberUtil::addLeadingZero(5), "05");
        row(NumberUtil::addLeadingZero(10), "10");
        // A longer number loses its front digits: 123 leaves 23. With the mask "000", 7 is filled
        // up to 007.
        row(Utils::addLeadingZeroWithMask(123), "23");
        row(Utils::addLeadingZeroWithMask(7, "000"), "007");
        row(Utils::zeroPad(42, 5), "00042");
        // 3725 seconds are 3600 + 2 * 60 + 5. The hour gets no leading zero.
        row(Utils::timeToHMS(QDateTime::fromMSecsSinceEpoch(3725000)), "1:02:05");
        const QDateTime date({2024, 7, 9}, {14, 5, 3, 7});
        row(Utils::dateToString(date, true, true, true), "2024.07.09 14:05:03.007");
        // Without the seconds, the milliseconds go too. Without the time, as in the next row, only
        // the date is left.
        row(Utils::dateToString(date, true, false, true), "2024.07.09 14:05");
        row(Utils::dateToString(date, false, true, true), "2024.07.09");
        row(Utils::objectProperties(QVariantMap{{"a", 1}, {"b", {}}}), "a: 1; null");
        row(Utils::objectProperties(QVariantMap{{"a", QVariantList{"x", 2.5}}, {"b", true}}, true),
            "0: x; 1: 2.5; b: true;\n");
        row(Utils::objectProperties(QVariantMap()), QString());
        // Nested objects come before plain values, and each level goes in by one tab: b holds c, c
        // holds the list, and a follows at the end.
        row(ArrayUtilities::toString(QVariantMap{{"a", 1}, {"b", QVariantMap{{"c", QVariantList{"d"}}}}}),
            "** b **\n\t** c **\n\t\t0:d\na:1\n");
        row(NumberUtil::format(1000000, 0, ","), "1,000,000");
        row(NumberUtil::format(-123, 0, ","), "-,123");
        // The width covers fill and digits, two and four here. The separator comes on top, which
        // makes seven characters.
        row(NumberUtil::format(1234, 6, " ", "_"), "__1 234");
    }
    void makesTexts() {
        QFETCH(QString, made);
        QTEST(made, "expected");
    }

    void ordinalNumbers() {
        QString texts;
        for (const int number : {1, 2, 3, 4, 10, 11, 12, 13, 21, 100, 111, 112, 122, -1})
            texts += QString::number(number) + NumberUtil::getOrdinalSuffix(number) + ' ';
        // 11, 12 and 13 take "th" in spite of their last digit, also within 111 and 112, while 122
        // follows its last digit. A negative number gets no suffix.
        QCOMPARE(texts, "1st 2nd 3rd 4th 10th 11th 12th 13th 21st 100th 111th 112th 122nd -1 ");
    }

    void calculates_data() {
        QTest::addColumn<double>("result");
        QTest::addColumn<double>("expected");
        const auto row = [](const char *name, double result, double expected) {
            QTest::newRow(name) << result << expected;
        };
        // Stands for "no result". QTEST takes two such values as equal, which the operator ==
        // would not.
        const double none = std::nan("");
        // 7.5 / 5 is 1.5, which rounds to 2 and gives 10. In the next row, 1.4 rounds to 1 and
        // gives 5.
        row("round", NumberUtil::round(7.5, 5), 10);
        row("round down", NumberUtil::round(7, 5), 5);
        // Halves go up and not away from zero. The same holds for places: -2.25 becomes -22.5,
        // then -22, then -2.2.
        row("round below zero", NumberUtil::round(-2.5), -2);
        row("floor", NumberUtil::floor(-1, 2), -2);
        row("ceil", NumberUtil::ceil(1, 5), 5);
        row("places", NumberUtil::roundDecimalToPlace(2.25, 1), 2.3);
        row("places below zero", NumberUtil::roundDecimalToPlace(-2.25, 1), -2.2);
        row("min with none", NumberUtil::min(none, 5), 5);
        row("max", NumberUtil::max(7, 5), 7);
        // The upper bound comes first here, and 7 is still limited to the range from 1 to 5.
        row("constrain", NumberUtil::constrain(7, 5, 1), 5);
        row("map", NumberUtil::map(5, 0, 10, 100, 200), 150);
        row("loop below zero", NumberUtil::loopIndex(-1, 5), 4);
        // Adding the length to a negative remainder is not enough: 5 + (-5 % 5) would be 5, one
        // past the last index.
        row("loop at a whole turn", NumberUtil::loopIndex(-5, 5), 0);
        row("loop above", NumberUtil::loopIndex(7, 5), 2);
        // A remainder by 0 is undefined, so a length of 0 needs a case of its own.
        row("loop of nothing", NumberUtil::loopIndex(7, 0), 0);
        row("sum", ArrayUtilities::sum({1, "7", 2.5}), 3.5);
        // The text adds nothing to the sum but counts as an element: (1 + 2) / 3 is 1.
        row("average", ArrayUtilities::average({1, "7", 2}), 1);
        // Here "100" does count as a number, and "many", which is none, is passed over.
        row("largest", ArrayUtilities::max({10, 9, "100", "many"}), 100);
        row("smallest", ArrayUtilities::min({10, 9, 100}), 9);
        row("largest of none", ArrayUtilities::max({}), none);
        row("average of none", ArrayUtilities::average({}), none);
    }
    void calculates() {
        QFETCH(double, result);
        QTEST(result, "expected");
    }

    void primes() {
        QList<int> primes;
        for (int i = -3; i < 30; ++i) {
            if (NumberUtil::isPrime(i))
                primes += i;
        }
        QCOMPARE(primes, (QList<int>{2, 3, 5, 7, 11, 13, 17, 19, 23, 29}));
        // The largest int is a prime itself. Trial division gets as far as 46340 here, and the
        // square of the next number no longer fits an int.
        QVERIFY(NumberUtil::isPrime(std::numeric_limits<int>::max()));
        // Four steps cut the way into five parts of 2, and both ends are left out.
        QCOMPARE(NumberUtil::createStepsBetween(0, 10, 4), (QList<double>{2, 4, 6, 8}));
    }

    void randomValuesStayInTheirRange() {
        QSet<double> drawn;
        QSet<qint64> unique;
        for (int i = 0; i < 1000; ++i) {
            drawn += NumberUtil::random(5, 1);
            unique += NumberUtil::getUnique();
        }
        // The chance that 1000 draws miss one of five equally likely values is about 5 * 0.8^1000,
        // so this doesn't fail by accident.
        QCOMPARE(drawn, (QSet<double>{1, 2, 3, 4, 5}));
        QCOMPARE(unique.size(), 1000);
        QVERIFY(QRegularExpression("^[ab]{50}$").match(Utils::generateRandomString(50, "ab")).hasMatch());
        const QDateTime now = QDateTime::currentDateTime();
        QCOMPARE(Utils::generateRandomDate(now, now), now);
        QVERIFY_THROWS_EXCEPTION(Error, Utils::generateRandomDate(now, now.addMSecs(-1)));
    }

    void listsOfValues() {
        QVariantList list = {1, 2, 1.0, 3, "1"};
        // 1 and 1.0 are equal and both go, while the text "1" stays.
        QCOMPARE(ArrayUtilities::removeItem(list, 1), 2);
        QCOMPARE(list, (QVariantList{2, 3, "1"}));
        QVERIFY(ArrayUtilities::equals(ArrayUtilities::randomize(list), list, true));

        const QVariantList letters = {"a", "b", "ab", "a"};
        QCOMPARE(ArrayUtilities::findMatchIndex(letters, "a", 1), 3);
        // With parts of a text allowed, the "ab" at 2 matches before the "a" at 3.
        QCOMPARE(ArrayUtilities::findMatchIndex(letters, "a", 1, true), 2);
        QCOMPARE(ArrayUtilities::findLastMatchIndex(letters, "a"), 3);
        // The search runs backwards from 2. It passes over "ab", which is no whole match, and ends
        // at 0.
        QCOMPARE(ArrayUtilities::findLastMatchIndex(letters, "a", 2), 0);
        QCOMPARE(ArrayUtilities::findMatchIndices(letters, "a"), (QList<qsizetype>{0, 3}));
        QCOMPARE(ArrayUtilities::findMatchIndex(letters, "c"), -1);
    }

    void comparesLists_data() {
        QTest::addColumn<QVariantList>("a");
        QTest::addColumn<QVariantList>("b");
        QTest::addColumn<bool>("sorted");
        QTest::addColumn<bool>("expected");
        const auto map = [](const QVariant &value) { return QVariantMap{{"key", value}}; };
        QTest::newRow("order") << QVariantList{1, 2} << QVariantList{2, 1} << false << false;
        QTest::newRow("any order") << QVariantList{1, 2} << QVariantList{2, 1} << true << true;
        QTest::newRow("length") << QVariantList{1} << QVariantList{1, 1} << true << false;
        QTest::newRow("kinds") << QVariantList{1} << QVariantList{"1"} << false << true;
        // The explicit QVariant keeps the inner list as one element. With plain braces, the outer
        // list could become a copy of the inner one.
        QTest::newRow("nested, any order") << QVariantList{QVariant(QVariantList{1, 2})}
                                           << QVariantList{QVariant(QVariantList{2, 1})} << true << true;
        // The keys of the first object are looked up in the second. More keys there do no harm,
        // but a missing one does, as in the next row.
        QTest::newRow("object with more")
            << QVariantList{map(1)} << QVariantList{QVariantMap{{"key", 1}, {"more", 2}}} << false << true;
        QTest::newRow("object with less")
            << QVariantList{map(1)} << QVariantList{QVariantMap()} << false << false;
        QTest::newRow("object in an object")
            << QVariantList{map(map(1))} << QVariantList{map(map(2))} << false << false;
    }
    void comparesLists() {
        QFETCH(QVariantList, a);
        QFETCH(QVariantList, b);
        QFETCH(bool, sorted);
        QTEST(ArrayUtilities::equals(a, b, sorted, true), "expected");
    }

    void swapsWhatAListShows() {
        ObservableList<Item> list;
        for (int i = 0; i < 4; ++i)
            list.append(std::make_shared<Item>());
        const auto copy = ArrayUtilities::cloneArrayCollection(list);
        ArrayUtilities::swapElementsInArrayCollection(list, 3, 1);
        QList<qsizetype> order;
        for (const auto &item : list)
            order += copy->indexOf(item);
        // The clone keeps the same items in their old order, so each number tells where an item
        // stood before the swap.
        QCOMPARE(order, (QList<qsizetype>{0, 3, 2, 1}));
    }

    void runsAProgram() {
        QStringList reports;
        setFailureHandler([&](const Error &error) { reports += error.message(); });
        Program program("/bin/sh");
        // Comes before start() and must be lost. If it were kept, the script would read it in
        // place of the later line.
        program.command("ignored");
        // The script returns one line, writes to its error output and ends with 3, so one run
        // covers input, both outputs and the exit code.
        program.start({"-c", "read line; printf \"$line\"; echo wrong >&2; exit 3"});
        // Letters beyond ASCII come back unharmed only if both directions agree on the encoding.
        program.command("Привет");
        QTRY_COMPARE(program.exits, QList<int>{3});
        QCOMPARE(program.output, "Привет");
        QCOMPARE(reports, QStringList{"wrong\n"});

        Program missing("/no/such/program");
        missing.start();
        // A program that can't be started ends with -1 and adds one report to the one above.
        QTRY_COMPARE(missing.exits, QList<int>{-1});
        QCOMPARE(reports.size(), 2);

        // The object is used for a second run. The sleep is far longer than QTRY_COMPARE waits, so
        // the test passes only if exit() really ends it.
        program.start({"-c", "sleep 100"});
        program.exit();
        QTRY_COMPARE(program.exits.size(), 2);
        setFailureHandler({});
    }
};

PALVANT_SUITE(UtilsTest)
#include "UtilsTest.moc"
