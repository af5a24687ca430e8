/*
 * Checks the keyed store of values and the lookup of texts that are kept in bundles. Values are
 * written under a name and each write is announced; bundles are filled in the same way and then
 * installed in the shared Resource, where text() and richText() find them by bundle and key.
 */
#include "lib/texts/Resource.h"
#include "support/Suite.h"

#include <QSignalSpy>

using namespace palvant;

class ResourceTest : public QObject {
    Q_OBJECT

private slots:
    void keyedValuesAnnounceEveryWrite() {
        BaseProxyObject values;
        QSignalSpy writes(&values, &BaseProxyObject::propertyChanged);
        QVERIFY(!values["gain"].isValid());
        values.write("gain", 50);
        values.write("name", "Ann");
        values.write("gain", 50);
        QCOMPARE(writes.size(), 3);
        QCOMPARE(values["gain"], QVariant(50));
        QCOMPARE(values.toString(), "supported property: gain,name,");
        QVERIFY(!values.getPropertyByPath("gain", "name").isValid());
    }

    void textsAreReadByBundleAndKey() {
        const auto bundle = std::make_shared<ResourceBundleEX>("test");
        bundle->write("greeting", "Hello, <b>{0}</b> and {1}!");
        bundle->write("empty", "");
        QSignalSpy changes(&Resource::i(), &Resource::textsChanged);
        Resource::i().install({bundle});
        QCOMPARE(changes.size(), 1);

        QCOMPARE(text("test", "greeting"), "Hello, <b>{0}</b> and {1}!");
        // Arguments are put in once and not searched again, so the "{1}" given for {0} stays as it
        // is.
        QCOMPARE(text("test", "greeting", {"{1}", "Bea"}), "Hello, <b>{1}</b> and Bea!");
        QCOMPARE(richText("test", "greeting", {"<i>", "Bea"}), "Hello, <b>&lt;i&gt;</b> and Bea!");
        QCOMPARE(Resource::i().getPropertyByPath("test", "empty"), QVariant(""));
        // An empty text that exists must differ from a missing one, which is null.
        QVERIFY(!text("test", "empty").isNull());
        QVERIFY(text("test", "other", {"value"}).isNull());
        QVERIFY(richText("other", "greeting", {"value"}).isNull());
        QVERIFY(richText("test", "greeting", {QString(2000, 'a'), "Bea"}).endsWith("a…</b> and Bea!"));
    }
};

PALVANT_SUITE(ResourceTest)
#include "ResourceTest.moc"
