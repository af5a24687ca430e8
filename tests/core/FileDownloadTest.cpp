#include "platform/device/FileDownload.h"
#include "room/Portal.h"
#include "support/FullDisk.h"
#include "support/Suite.h"

using namespace palvant;

class FileDownloadTest final : public QObject {
    Q_OBJECT

private slots:
    void aFullDiskIsReportedAndTheOldFileStays_data() {
        QTest::addColumn<int>("room");
        QTest::newRow("for nothing") << 0;
        QTest::newRow("for a part") << 50'000;
        QTest::newRow("for all but the end") << 99'000;
    }
    void aFullDiskIsReportedAndTheOldFileStays() {
        QFETCH(int, room);
        room::Portal portal;
        portal.files["/new"] = {.body = QByteArray(100'000, 'x')};
        QTemporaryFile old;
        QVERIFY(old.open() && old.write("old") == 3 && old.flush());
        QNetworkAccessManager network;
        const test::FullDisk disk(room);
        auto *download = new FileDownload(network, portal.address() + "new", old.fileName());
        QSignalSpy finished(download, &FileDownload::finished);
        QTRY_COMPARE(finished.size(), 1);
        QVERIFY(!finished[0][0].toString().isEmpty());
        QFile now(old.fileName());
        QVERIFY(now.open(QFile::ReadOnly));
        QCOMPARE(now.readAll(), "old");
    }
};

PALVANT_SUITE(FileDownloadTest)
#include "FileDownloadTest.moc"
