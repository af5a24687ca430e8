#include "core/connection/RecordConnectionManager.h"
#include "core/events/RecordErrorEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/store/Storage.h"
#include "modules/recordplayback/RecordFileReader.h"
#include "support/Recording.h"
#include "support/Suite.h"

#include <QDir>
#include <QTemporaryDir>

using namespace palvant;
using recordplayback::RecordFileReader;
using test::Recording;
using test::Zip;

namespace {

// Opens recordings, one after another.
class Opener : public QObject {
public:
    Opener() {
        Storage::setDirectory(folder.path());
        StaticDispatcher::instance().subscribe(RecordErrorEvent::FILE_ERROR, this, &Opener::fail);
        StaticDispatcher::instance().subscribe(RecordErrorEvent::VERSION_ERROR, this, &Opener::fail);
        connect(&reader, &RecordFileReader::recordFileUnziped, &reader,
                [this] { reader.startReadInitData(); });
        connect(&reader, &RecordFileReader::initDataLoaded, this, [this] { outcome = "loaded"; });
    }

    QString write(const QByteArray &bytes) const {
        QFile file(folder.filePath("file"));
        return file.open(QFile::WriteOnly) && file.write(bytes) == bytes.size() ? file.fileName() : QString();
    }
    QString openFile(const QByteArray &bytes) {
        outcome = {};
        reader.startReadInitData(write(bytes));
        return outcome;
    }
    QString openArchive(const QByteArray &bytes) {
        outcome = {};
        reader.setFile(write(bytes));
        [this] { QTRY_VERIFY(!outcome.isEmpty()); }();
        return outcome;
    }
    // Reads the next calls, and returns their times.
    QList<double> times(int blocks, bool fromStart = false) {
        QList<double> times;
        for (const auto &event : reader.readRecordEvents(blocks, fromStart))
            times += event.eventTime;
        return times;
    }

    QTemporaryDir folder;
    RecordConnectionManager channel;
    RecordFileReader reader;
    QString outcome;

private:
    void fail(const RecordErrorEvent &event) { outcome = event.type().mid(16) + event.value(); }
};

QByteArray number(qint32 value) {
    QByteArray bytes(4, 0);
    qToBigEndian(value, bytes.data());
    return bytes;
}

} // namespace

class RecordFileTest : public QObject {
    Q_OBJECT

private slots:
    void blocksAreReadOnDemand() {
        Recording recording{.answers = {{"getChats", QVariantList{1, "a"}}, {"getTitle", "no list"}}};
        for (const double time : {0, 9'999, 10'000, 20'000, 30'000, 75'000})
            recording.calls.append({time, {"chat", "addMessages", time}});
        Opener opener;
        QCOMPARE(opener.openFile(recording.file()), "loaded");
        QCOMPARE(opener.reader.recordInfo()->scopeCaption(), recording.caption);
        QCOMPARE(opener.reader.recordInfo()->getDuration(), 60'000);
        QCOMPARE(opener.channel.modulesData.size(), 2);
        QCOMPARE(opener.channel.modulesData[0].rawParams(), QVariant(QVariantList{1, "a"}));
        QVERIFY(!opener.channel.modulesData[1].rawParams().isValid());

        QCOMPARE(opener.times(1), QList<double>({0, 9'999, 10'000})); // one block more than asked for
        QCOMPARE(opener.times(0), QList<double>({20'000}));
        QCOMPARE(opener.times(9), QList<double>({30'000, 75'000}));
        QVERIFY(opener.times(1).isEmpty());
        opener.times(3, true);
        QCOMPARE(opener.times(0), QList<double>({75'000})); // skips the blocks without a call
        QCOMPARE(opener.times(0, true), QList<double>({0, 9'999}));
        QCOMPARE(opener.reader.readRecordEvents(0)[0].params, QVariantList({"chat", "addMessages", 10'000.}));
    }

    void aCallWithoutATimeIsDueWithTheOneBefore() {
        Recording recording;
        for (const double time : {1'000., qQNaN(), 2'000., 3'000.})
            recording.calls.append({time, {"chat", "addMessages"}});
        Opener opener;
        QCOMPARE(opener.openFile(recording.file()), "loaded");
        QCOMPARE(opener.times(1), QList<double>({1'000, 1'000, 2'000, 3'000}));
    }

    void theLastRecordFileOfAnArchiveCounts() {
        Zip zip;
        zip.add({"one.zpvr", Recording{.caption = "One"}.file()});
        zip.add({"data/two.zpvr", Recording{.caption = "Two"}.file()});
        zip.add({"three.ZPVR", Recording{.caption = "Three"}.file()});
        Opener opener;
        QCOMPARE(opener.openArchive(zip.bytes()), "loaded");
        QCOMPARE(opener.reader.recordInfo()->scopeCaption(), "Two");

        // Another archive replaces the first one.
        Zip next;
        next.add({"next.zpvr", Recording{.caption = "Next"}.file(), 0100644, true});
        QCOMPARE(opener.openArchive(next.bytes()), "loaded");
        QCOMPARE(opener.reader.recordInfo()->scopeCaption(), "Next");
        QVERIFY(!QFile::exists(Storage::path("temp/one.zpvr")));
    }

    void theNamesMayBeInAnOldCodePage() {
        Zip zip;
        zip.add({.content = "film", .oldName = "\xa4\xa0/film.flv"});
        zip.add({.content = Recording{.caption = "Old"}.file(), .oldName = "\xa7\xa0\xaf\xa8\xe1\xec.zpvr"});
        Opener opener;
        QCOMPARE(opener.openArchive(zip.bytes()), "loaded");
        QCOMPARE(opener.reader.recordInfo()->scopeCaption(), "Old");
    }

    void whatIsUnpackedGoesWithTheProgram() {
        Zip zip;
        zip.add({"a.zpvr", Recording().file()});
        QTemporaryDir kept;
        {
            Opener opener;
            opener.openArchive(zip.bytes());
            QVERIFY(QFile::exists(Storage::path("temp/a.zpvr")));
            QCOMPARE(QFile::permissions(Storage::path("temp")) & 0x77, QFile::Permissions());
            Storage::setDirectory(kept.path());
            QVERIFY(QDir(kept.path()).mkpath("temp"));
        }
        QVERIFY(!QFile::exists(kept.filePath("temp")));
    }

    void whatIsWrongIsSaid_data() {
        QTest::addColumn<QByteArray>("file");
        QTest::addColumn<QString>("outcome");
        const QByteArray whole = Recording{.answers = {{"a", QVariantList{1}}}}.file();
        const QByteArray header = whole.first(4 + qFromBigEndian<qint32>(whole.constData()));
        QTest::newRow("version") << Recording{.version = 4}.file() << "VersionError4";
        QTest::newRow("nothing") << QByteArray() << "FileError";
        QTest::newRow("no header") << number(0) << "FileError";
        QTest::newRow("a header of less than nothing") << number(-1) + whole.mid(4) << "FileError";
        QTest::newRow("an endless header") << number(INT_MAX) + whole.mid(4) << "FileError";
        QTest::newRow("no data") << header << "FileError";
        QTest::newRow("data of less than nothing") << header + number(-1) + whole << "FileError";
        QTest::newRow("endless data") << header + number(INT_MAX) + whole << "FileError";
        QTest::newRow("no values") << Recording::part("\x0a\x0b") << "FileError";
        QTest::newRow("a header without a version") << Recording::part(amf::write3(5)) + whole << "FileError";
        QTest::newRow("data that is no list") << header + Recording::part(amf::write3(5)) << "FileError";
    }
    void whatIsWrongIsSaid() {
        QFETCH(QByteArray, file);
        QFETCH(QString, outcome);
        Opener opener;
        QCOMPARE(opener.openFile(file), outcome);
        QVERIFY(opener.times(5, true).isEmpty());

        Zip zip;
        zip.add({"a.zpvr", file});
        QCOMPARE(opener.openArchive(zip.bytes()), outcome);
        QVERIFY(!QFile::exists(Storage::path("temp")));
        QCOMPARE(opener.openArchive(zip.bytes().chopped(30)), "FileError");
    }

    // If the end of a recording is missing, all calls before that can still be read.
    void aRecordingMayBeCutAnywhere() {
        Recording recording;
        for (int i = 0; i < 600; ++i)
            recording.calls.append({i * 100., {"chat", "addMessages", QString(20, 'x')}});
        const QByteArray whole = recording.file();
        Opener opener;
        qsizetype before = 0;
        for (qsizetype size = 1024; size < whole.size(); size += 1024) {
            QCOMPARE(opener.openFile(whole.first(size)), "loaded");
            const qsizetype count = opener.times(100).size();
            QVERIFY(count >= before && count % 100 == 0);
            before = count;
        }
        QCOMPARE(before, 500);

        for (const qint32 length : {0, -1, INT_MAX}) {
            QCOMPARE(opener.openFile(whole + number(length) + whole), "loaded");
            QCOMPARE(opener.times(100).size(), 600);
        }
        // A damaged block is skipped.
        QCOMPARE(opener.openFile(Recording().file() + Recording::part("\x0a\x0b") +
                                 whole.mid(Recording().file().size())),
                 "loaded");
        QCOMPARE(opener.times(100).size(), 600);
    }
};

PALVANT_SUITE(RecordFileTest)

#include "RecordFileTest.moc"
