#include "lib/log/Guard.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QTemporaryDir>

using namespace palvant;

namespace {

QString listOf(const QStringList &idNames) {
    QString list = "<!-- ours --><locales><other/>";
    for (const QString &idName : idNames)
        list += QString("<locale idName=\"%1\" label=\"%1!\" url=\"%1.xml\"/>").arg(idName);
    return list + "</locales>";
}

QString localeOf(const QString &bundle, const QString &text) {
    return QString(
               "\uFEFF<resources><bundle name=\"%1\"><res name=\"key\" value=\"%2\"/></bundle></resources>")
        .arg(bundle, text);
}

} // namespace

class FlexLocalizerTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_folder = std::make_unique<QTemporaryDir>();
        m_reports.clear();
        setFailureHandler([this](const Error &error) { m_reports += error.message(); });
        for (const char *idName : {"ru", "en", "fr"}) {
            Resource::i().write(QString("of ") + idName, {});
            write(QString(idName) + ".xml", localeOf(QString("of ") + idName, idName));
        }
    }
    void cleanup() { setFailureHandler({}); }

    void choosesALocale_data() {
        QTest::addColumn<QStringList>("listed");
        QTest::addColumn<QStringList>("wanted");
        QTest::addColumn<QString>("chosen");
        QTest::newRow("wanted") << QStringList{"ru", "en"} << QStringList{"en"} << "en";
        QTest::newRow("wanted second")
            << QStringList{"ru", "en", "fr"} << QStringList{"de", "fr", "en"} << "fr";
        QTest::newRow("other case") << QStringList{"en", "ru"} << QStringList{"EN"} << "ru";
        QTest::newRow("none wanted") << QStringList{"en", "ru"} << QStringList() << "ru";
        QTest::newRow("no ru") << QStringList{"fr", "en"} << QStringList{"de"} << "fr";
    }
    void choosesALocale() {
        QFETCH(QStringList, listed);
        QFETCH(QStringList, wanted);
        FlexLocalizer localizer;
        loadList(localizer, listOf(listed), wanted);
        QTRY_VERIFY(localizer.selectedLocale()->isLoaded);
        QTEST(localizer.selectedLocale()->idName(), "chosen");
        QCOMPARE(localizer.localesList.size(), listed.size());
        QCOMPARE(localizer.localesList.index(0).data().toString(), listed.first() + '!');
    }

    void anEmptyListIsReported() {
        FlexLocalizer localizer;
        QSignalSpy loaded(&localizer, &FlexLocalizer::localesListLoaded);
        QVERIFY_THROWS_EXCEPTION(Error, localizer.setLocale(std::make_shared<LocaleEX>()));
        loadList(localizer, listOf({}), {"en"});
        QTRY_COMPARE(m_reports, QStringList{"The list of locales is empty."});
        QCOMPARE(loaded.size(), 0);
    }

    void switchesBackWithoutLoading() {
        FlexLocalizer localizer;
        loadList(localizer, listOf({"ru", "en"}), {"ru"});
        QTRY_COMPARE(text("of ru", "key"), "ru");
        localizer.setLocale(localizer.getLocaleByIDName("en"));
        QTRY_COMPARE(text("of en", "key"), "en");
        QCOMPARE(text("of ru", "key"), "ru");

        QSignalSpy starts(&localizer, &FlexLocalizer::localeStartLoad);
        QSignalSpy changes(&localizer, &FlexLocalizer::localeChanged);
        localizer.setLocale(localizer.getLocaleByIDName("ru"));
        QCOMPARE(changes.size(), 1);
        QCOMPARE(starts.size(), 0);
    }

    void onlyTheLatestLoadCounts() {
        FlexLocalizer localizer;
        loadList(localizer, listOf({"ru", "en", "fr"}), {"ru"});
        QTRY_VERIFY(localizer.selectedLocale()->isLoaded);
        QSignalSpy changes(&localizer, &FlexLocalizer::localeChanged);
        localizer.setLocale(localizer.getLocaleByIDName("en"));
        localizer.setLocale(localizer.getLocaleByIDName("fr"));
        QTRY_COMPARE(changes.size(), 1);
        QCOMPARE(localizer.selectedLocale()->idName(), "fr");
        QVERIFY(!localizer.getLocaleByIDName("en")->isLoaded);
    }

    void aLocaleThatCannotBeReadIsReadAgain_data() {
        QTest::addColumn<QString>("broken");
        QTest::newRow("missing") << QString();
        QTest::newRow("empty") << "";
        QTest::newRow("cut off") << localeOf("of ru", "broken").chopped(5);
        QTest::newRow("torn") << localeOf("of ru", "broken").replace("</bundle>", "<");
    }
    void aLocaleThatCannotBeReadIsReadAgain() {
        QFETCH(QString, broken);
        QFile::remove(m_folder->filePath("ru.xml"));
        if (!broken.isNull())
            write("ru.xml", broken);
        FlexLocalizer localizer;
        QSignalSpy errors(&localizer, &FlexLocalizer::dataLoadError);
        loadList(localizer, listOf({"ru"}), {"ru"});
        QTRY_COMPARE(errors.size(), 1);
        QVERIFY(!localizer.selectedLocale()->isLoaded);
        QVERIFY(text("of ru", "key").isNull());

        write("ru.xml", localeOf("of ru", "mended"));
        localizer.setLocale(localizer.selectedLocale());
        QTRY_COMPARE(text("of ru", "key"), "mended");
    }

    void valuesHaveTypes_data() {
        QTest::addColumn<QString>("attributes");
        QTest::addColumn<QVariant>("value");
        QTest::newRow("flag") << "value='false'" << QVariant(false);
        QTest::newRow("named flag") << "value='true' type='Boolean'" << QVariant(true);
        QTest::newRow("text") << "value='true' type='String'" << QVariant("true");
        QTest::newRow("markup") << "value='&lt;b&gt;1' type='Other'" << QVariant("<b>1");
        QTest::newRow("real") << "value='3.7' type='Number'" << QVariant(3.7);
        QTest::newRow("integer") << "value='3.7' type='int'" << QVariant(3);
        QTest::newRow("negative integer") << "value='-3.7' type='int'" << QVariant(-3);
        QTest::newRow("wrapped integer") << "value='4294967297' type='int'" << QVariant(1);
        QTest::newRow("no integer") << "value='abc' type='int'" << QVariant(0);
    }
    void valuesHaveTypes() {
        QFETCH(QString, attributes);
        QFETCH(QVariant, value);
        write("ru.xml", "<resources><bundle name='kinds'><res name='key' value='earlier'/><res name='key' " +
                            attributes + "/></bundle></resources>");
        FlexLocalizer localizer;
        loadList(localizer, listOf({"ru"}), {"ru"});
        QTRY_VERIFY(localizer.selectedLocale()->isLoaded);
        const QVariant read = Resource::i().getPropertyByPath("kinds", "key");
        QCOMPARE(read, value);
        QCOMPARE(read.typeId(), value.typeId());
    }

private:
    void write(const QString &name, const QString &content) {
        QFile file(m_folder->filePath(name));
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(content.toUtf8());
    }
    void loadList(FlexLocalizer &localizer, const QString &list, const QStringList &wanted) {
        write("list.xml", list);
        localizer.loadLocalesList(QUrl::fromLocalFile(m_folder->path() + '/').toString(), "list.xml", wanted);
    }

    std::unique_ptr<QTemporaryDir> m_folder;
    QStringList m_reports;
};

PALVANT_SUITE(FlexLocalizerTest)
#include "FlexLocalizerTest.moc"
