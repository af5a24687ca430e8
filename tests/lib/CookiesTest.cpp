#include "lib/store/Cookies.h"
#include "lib/store/Storage.h"
#include "support/FullDisk.h"
#include "support/Suite.h"

#include <QSignalSpy>
#include <QTemporaryDir>

using namespace palvant;

class CookiesTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_folder = std::make_unique<QTemporaryDir>();
        Storage::setDirectory(m_folder->filePath("made when needed"));
    }

    void valuesComeBackInTheNextRun_data() {
        QTest::addColumn<QVariant>("value");
        QTest::newRow("flag") << QVariant(false);
        QTest::newRow("integer") << QVariant(65);
        QTest::newRow("negative integer") << QVariant(std::numeric_limits<int>::min());
        QTest::newRow("whole real number") << QVariant(65.0);
        QTest::newRow("real number") << QVariant(1.1);
        QTest::newRow("text") << QVariant("65");
        QTest::newRow("empty text") << QVariant("");
        QTest::newRow("letters") << QVariant("Камера 📷");
    }
    void valuesComeBackInTheNextRun() {
        QFETCH(QVariant, value);
        Cookies store;
        QVERIFY(!store.getPropertyByPath("room/cookies", "key").isValid());
        store.setCookies("room/cookies", "other", 1);
        store.setCookies("room/cookies", "key", "earlier");
        store.setCookies("room/cookies", "key", value);
        const Cookies next;
        for (const Cookies *one : {static_cast<const Cookies *>(&store), &next}) {
            const QVariant read = one->getPropertyByPath("room/cookies", "key");
            QCOMPARE(read, value);
            QCOMPARE(read.typeId(), value.typeId());
            QCOMPARE(one->getPropertyByPath("room/cookies", "other"), QVariant(1));
        }
    }

    void deletedRecordsStayReadableInTheSameRun() {
        Cookies store;
        QSignalSpy changes(&store, &Cookies::propertyChanged);
        store.setCookies("a", "key", 1);
        store.setCookies("b", "key", 2);
        QCOMPARE(changes.size(), 2);
        store.deleteCookies("a");
        QCOMPARE(store.getPropertyByPath("a", "key"), QVariant(1));
        Cookies next;
        QVERIFY(!next.getPropertyByPath("a", "key").isValid());
        QCOMPARE(next.getPropertyByPath("b", "key"), QVariant(2));
    }

    void aDamagedFileIsPutAside_data() {
        QTest::addColumn<QByteArray>("damage");
        QTest::newRow("empty") << QByteArray();
        QTest::newRow("cut off") << QByteArray("\xA1\x61");
        QTest::newRow("no map") << QByteArray("\x01");
        QTest::newRow("more behind") << QByteArray("\xA0\xA0");
    }
    void aDamagedFileIsPutAside() {
        QFETCH(QByteArray, damage);
        Cookies().setCookies("a", "key", 1);
        const QString path = Storage::path(QDir(Storage::directory()).entryList(QDir::Files).value(0));
        QCOMPARE(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
        QFile file(path);
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(damage);
        file.close();

        Cookies store;
        QVERIFY(!store.getPropertyByPath("a", "key").isValid());
        store.setCookies("a", "key", 2);
        QCOMPARE(Cookies().getPropertyByPath("a", "key"), QVariant(2));
        QFile aside(path + ".damaged");
        QVERIFY(aside.open(QFile::ReadOnly));
        QCOMPARE(aside.readAll(), damage);
    }

    void aFailedWriteKeepsTheValueForThisRun() {
        QFile inTheWay(Storage::directory());
        QVERIFY(inTheWay.open(QFile::WriteOnly));
        Cookies store;
        store.setCookies("a", "key", 1);
        QCOMPARE(store.getPropertyByPath("a", "key"), QVariant(1));
    }

    void aFullDiskLeavesWhatIsStored() {
        Cookies().setCookies("a", "key", 1);
        {
            const test::FullDisk disk;
            Cookies().setCookies("a", "key", 2);
        }
        QCOMPARE(Cookies().getPropertyByPath("a", "key"), QVariant(1));
    }

private:
    std::unique_ptr<QTemporaryDir> m_folder;
};

PALVANT_SUITE(CookiesTest)
#include "CookiesTest.moc"
