#include "core/validation/ValidateManager.h"
#include "platform/widgets/ErrorMark.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QLineEdit>

using namespace palvant;

class ValidateManagerTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }

    void checksTheTextOfAnInput_data() {
        QTest::addColumn<QString>("format");
        QTest::addColumn<QString>("text");
        QTest::addColumn<bool>("whenRequired");
        QTest::addColumn<bool>("otherwise");
        QTest::newRow("text") << ""
                              << "Anna" << true << true;
        QTest::newRow("nothing") << ""
                                 << "" << false << true;
        QTest::newRow("blanks") << ""
                                << "  " << false << true;
        QTest::newRow("no address") << "email"
                                    << "" << false << true;
        for (const char *good :
             {"a@b.cd", "anna.maria+x@mail.example.org", "анна@почта.рф", "o'neil@x-y.museum"})
            QTest::newRow(good) << "email" << good << true << true;
        for (const char *bad : {"anna", "a@b", "a@@b.cd", "a b@c.de", ".a@b.cd", "a..b@c.de",
                                "a@b.cd, e@f.gh", "a@.cd", "a@b.cd\n"})
            QTest::newRow(bad) << "email" << bad << false << false;
    }
    void checksTheTextOfAnInput() {
        QFETCH(QString, format);
        QFETCH(QString, text);
        QFETCH(bool, whenRequired);
        QFETCH(bool, otherwise);
        QLineEdit input;
        input.setProperty("text", text);
        Validator validator = ValidateManager::createValidator(format);
        validator.source = &input;
        QCOMPARE(validator.validate().isEmpty(), whenRequired);
        QCOMPARE(errorOf(&input).isEmpty(), whenRequired);
        validator.required = false;
        QCOMPARE(validator.validate().isEmpty(), otherwise);
        QCOMPARE(errorOf(&input).isEmpty(), otherwise);
    }

    void givesWhatFailedInOrder() {
        QLineEdit first;
        QLineEdit second("text");
        QLineEdit third;
        const auto failed = ValidateManager::validate({&first, &second, &third});
        QCOMPARE(failed.size(), 2);
        QCOMPARE(failed[0].source, &first);
        QCOMPARE(failed[1].source, &third);
        QCOMPARE(failed[1].errorMessage, errorOf(&third));
    }
};

PALVANT_SUITE(ValidateManagerTest)
#include "ValidateManagerTest.moc"
