#include "platform/device/Unzipper.h"
#include "support/Recording.h"
#include "support/Suite.h"

#include <QDirIterator>
#include <QTemporaryDir>

using namespace palvant;
using test::Zip;

namespace {

// Unpacks an archive, and keeps the result.
struct Unpacked {
    explicit Unpacked(const QByteArray &archive, qint64 room = 1 << 30) {
        QFile file(outside.filePath("archive"));
        QVERIFY(file.open(QFile::WriteOnly) && file.write(archive) == archive.size());
        file.close();
        QVERIFY(QDir(outside.path()).mkpath("in/side"));

        Unzipper unzipper;
        unzipper.room = [room, this](const QString &) { return room - size(); };
        const auto follow = [&unzipper](auto signal, auto handle) { // in this thread
            QObject::connect(&unzipper, signal, &unzipper, handle);
        };
        follow(&Unzipper::finished, [this](const QStringList &names) {
            files = names;
            outcome = "finished";
        });
        follow(&Unzipper::failed, [this] { outcome = "failed"; });
        follow(&Unzipper::tooLarge, [this] { outcome = "tooLarge"; });
        follow(&Unzipper::refused, [this](const QString &name) { refused += name; });
        unzipper.unzip(file.fileName(), outside.filePath("in/side"));
        QTRY_VERIFY(!outcome.isEmpty());
    }

    // The size of all files that were unpacked.
    qint64 size() const {
        qint64 sum = 0;
        for (QDirIterator i(outside.filePath("in"), QDir::Files, QDirIterator::Subdirectories); i.hasNext();)
            sum += QFileInfo(i.next()).size();
        return sum;
    }
    QStringList all() const {
        QStringList names;
        for (QDirIterator i(outside.path(), QDir::Files | QDir::Hidden | QDir::System,
                            QDirIterator::Subdirectories);
             i.hasNext();)
            names += QDir(outside.path()).relativeFilePath(i.next());
        names.removeOne("archive");
        names.sort();
        return names;
    }

    QTemporaryDir outside;
    QString outcome;
    QStringList files;
    QStringList refused;
};

} // namespace

class UnzipperTest : public QObject {
    Q_OBJECT

private slots:
    void anArchiveKeepsItsFolders() {
        Zip zip;
        zip.add({"sounds/", {}, 040755});
        zip.add({"sounds/a b.flv", "one"});
        zip.add({"имя", QByteArray(3'000'000, 'x'), 0100644, true}); // without an extension
        const Unpacked unpacked(zip.bytes());
        QCOMPARE(unpacked.outcome, "finished");
        QCOMPARE(unpacked.files, QStringList({"sounds/a b.flv", "имя"}));
        QCOMPARE(unpacked.all(), QStringList({"in/side/sounds/a b.flv", "in/side/имя"}));
        QCOMPARE(unpacked.size(), 3'000'003);
    }

    void nothingIsWrittenOutsideTheFolder() {
        Zip zip;
        const QStringList names{
            "../up", "/tmp/palvant-test-root", "a/../../up", "..\\up", "link", "link/inside", "device", ""};
        zip.add({names[0], "x"});
        zip.add({names[1], "x"});
        zip.add({names[2], "x"});
        zip.add({names[3], "x"});
        zip.add({names[4], "..", 0120777});
        zip.add({names[5], "x"}); // the link was refused, so this goes into a plain folder
        zip.add({names[6], "", 020644});
        zip.add({"good", "x"});
        const Unpacked unpacked(zip.bytes());
        QCOMPARE(unpacked.outcome, "finished");
        QCOMPARE(unpacked.all().join('|'), "in/side/good|in/side/link/inside");
        QCOMPARE(unpacked.refused.size(), 6);
        QVERIFY(!QFile::exists(names[1]));
    }

    void aCutArchiveIsRefused() {
        Zip zip;
        for (int i = 0; i < 20; ++i)
            zip.add({QString::number(i), QByteArray(1000, char(i)), 0100644, i % 2 == 0});
        const QByteArray whole = zip.bytes();
        for (qsizetype size = 0; size < whole.size(); size += 1024)
            QCOMPARE(Unpacked(whole.first(size)).outcome, "failed");
    }

    // The first archive tells how large its content is, the second one claims to be small.
    void aBombIsStopped() {
        const Zip::Entry part{"0", QByteArray(20 << 20, 0), 0100644, true};
        Zip told;
        told.add(part);
        const Unpacked refused(told.bytes(), 5 << 20);
        QCOMPARE(refused.outcome, "tooLarge");
        QCOMPARE(refused.size(), 0);

        Zip untold;
        untold.add({"0", part.content, part.mode, true, 10});
        const Unpacked stopped(untold.bytes(), 5 << 20);
        QCOMPARE(stopped.outcome, "failed");
        QCOMPARE(stopped.size(), 0);
    }
};

PALVANT_SUITE(UnzipperTest)

#include "UnzipperTest.moc"
