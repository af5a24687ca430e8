#include "mobile/MobileSettings.h"
#include "lib/store/Storage.h"
#include "support/Suite.h"

#include <QTemporaryDir>

using namespace palvant;
using mobile::MobileSettings;

class MobileSettingsTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_directory = std::make_unique<QTemporaryDir>();
        Storage::setDirectory(m_directory->path());
    }

    void remembersWhatIsSaved() {
        {
            MobileSettings first;
            QCOMPARE(first.camera(), "front");
            QVERIFY(Storage::read("settings.xml")->contains("<userCode"));
            const QString before = first.serverAddress;
            first.serverAddress = "http://portal.example/m?a=1&b=2";
            QCOMPARE(MobileSettings().serverAddress(), before);
            first.setSettings("userCode", "a <b> \x01\"c\" Ж");
            first.setSettings("language", "ru", false);
            first.setSettings("root", "nobody");
        }
        const MobileSettings second;
        QCOMPARE(second.serverAddress(), "http://portal.example/m?a=1&b=2");
        QCOMPARE(second.userCode(), "a <b> \"c\" Ж");
        QCOMPARE(second.language(), "");
        const auto others = QFile::ReadGroup | QFile::ReadOther;
        QVERIFY(!(QFile::permissions(Storage::path("settings.xml")) & others));
    }

    void leavesAloneWhatOthersWrote() {
        Storage::write("settings.xml", "<any><later kind='new'><value>7</value></later><userCode/></any>");
        MobileSettings settings;
        QCOMPARE(settings.camera(), "");
        settings.setSettings("language", "en");
        const QByteArray written = *Storage::read("settings.xml");
        QVERIFY(written.contains("<later kind=\"new\">"));
        QVERIFY(written.contains("<value>7</value>"));
        QCOMPARE(MobileSettings().language(), "en");
    }

    void aDamagedFileIsKeptBeside() {
        const QByteArray damaged = "<settings><userCode>123</userCode><lang";
        Storage::write("settings.xml", damaged);
        QCOMPARE(MobileSettings().userCode(), "");
        QCOMPARE(MobileSettings().camera(), "front");
        QCOMPARE(Storage::read("settings.xml.damaged"), damaged);
    }

private:
    std::unique_ptr<QTemporaryDir> m_directory;
};

PALVANT_SUITE(MobileSettingsTest)
#include "MobileSettingsTest.moc"
