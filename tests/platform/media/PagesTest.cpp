#include "platform/media/PagePainter.h"
#include "support/Documents.h"
#include "support/Suite.h"

#include <QtConcurrentRun>

#include <sanitizer/allocator_interface.h>
#include <sys/resource.h>

using namespace palvant;
using media::Pages;
using test::number, test::pack, test::pdf, test::pictureFile;

namespace {

// Changes the size that the picture claims to have.
QByteArray grown(QByteArray jpeg, quint16 side) {
    const qsizetype frame = jpeg.indexOf("\xFF\xC0");
    side = qToBigEndian(side);
    for (const int place : {5, 7})
        jpeg.replace(frame + place, 2, QByteArray(reinterpret_cast<const char *>(&side), 2));
    return jpeg;
}

// A PDF with one page that takes for ever to paint, and more and more memory: it shows a form ten times,
// which shows another one ten times, and so on. A newer library is quick with that, but not with the
// countless tiles in the last form.
QByteArray endlessPdf() {
    constexpr int levels = 10;
    const auto stream = [](const QByteArray &head, const QByteArray &content) {
        return "<<" + head + "/Length " + QByteArray::number(content.size()) + ">>stream\n" + content +
               "\nendstream";
    };
    QList<QByteArray> objects{"<</Type/Catalog/Pages 2 0 R>>", "<</Type/Pages/Kids[3 0 R]/Count 1>>",
                              "<</Type/Page/Parent 2 0 R/MediaBox[0 0 600 800]/Contents 4 0 R"
                              "/Resources<</XObject<</I 5 0 R>>>>>>",
                              stream({}, "/I Do")};
    for (int level = 0; level < levels; ++level) {
        const QByteArray next = QByteArray::number(objects.size() + 2);
        objects << stream("/Type/XObject/Subtype/Form/BBox[0 0 600 800]/Resources<</XObject<</I " + next +
                              " 0 R>>>>",
                          QByteArray("/I Do ").repeated(10));
    }
    objects << stream("/Type/XObject/Subtype/Form/BBox[0 0 600 800]/Resources<</Pattern<</P " +
                          QByteArray::number(objects.size() + 2) + " 0 R>>>>",
                      "/Pattern cs /P scn 0 0 600 800 re f");
    objects << stream("/Type/Pattern/PatternType 1/PaintType 1/TilingType 1/BBox[0 0 1 1]/XStep 0.001"
                      "/YStep 0.001/Resources<<>>",
                      "1 0 0 rg 0 0 1 1 re f");
    QByteArray file = "%PDF-1.4\n";
    for (qsizetype i = 0; i < objects.size(); ++i)
        file += QByteArray::number(i + 1) + " 0 obj\n" + objects[i] + "\nendobj\n";
    return file + "trailer<</Root 1 0 R>>\n%%EOF";
}

// A form with a single field, which fills the whole page with red.
QByteArray filledForm() {
    return "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R/AcroForm<</Fields[4 0 R]>>>>endobj\n"
           "2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n"
           "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 400 300]/Annots[4 0 R]>>endobj\n"
           "4 0 obj<</Type/Annot/Subtype/Widget/FT/Tx/T(name)/Rect[0 0 400 300]/AP<</N 5 0 R>>>>endobj\n"
           "5 0 obj<</Type/XObject/Subtype/Form/BBox[0 0 400 300]/Length 25>>stream\n"
           "1 0 0 rg 0 0 400 300 re f\nendstream endobj\ntrailer<</Root 1 0 R>>\n%%EOF";
}

} // namespace

class PagesTest final : public QObject {
    Q_OBJECT

private slots:
    void theContentDecides_data() {
        QTest::addColumn<QByteArray>("file");
        QTest::addColumn<int>("count"); // 0: it can't be read
        QTest::addColumn<QSizeF>("size");
        const QByteArray png = pictureFile({40, 30}, Qt::red), jpeg = pictureFile({64, 48}, Qt::red, "jpeg");
        const QByteArray both = pack({png, jpeg}), document = pdf({Qt::red, Qt::green, Qt::blue});
        const auto row = [](const char *name, const QByteArray &file, int count = 0, QSizeF size = {}) {
            QTest::newRow(name) << file << count << size;
        };
        row("a PDF", document, 3, {400, 300});
        row("a PDF with a form that was filled in", filledForm(), 1, {400, 300});
        row("a PNG", png, 1, {40, 30});
        row("a JPEG", jpeg, 1, {64, 48});
        row("a pack", both, 2, {40, 30});
        row("a pack, and more behind it", both + "more", 2, {40, 30});

        row("nothing", "");
        row("three bytes", both.left(3));
        row("a text", "Minutes of the meeting");
        row("a PDF's beginning", document.left(300));
        row("a PDF that claims two billion pages",
            QByteArray(document).replace("/Count 3", "/Count 2147483647"));
        row("a PNG's beginning", png.left(20));
        row("a pack of no pictures", number(0));
        row("a pack of -1 pictures", number(-1) + both.mid(4));
        row("a pack of two billion pictures", number(INT_MAX) + both.mid(4));
        row("a pack cut off within a length", both.left(4 + 4 + png.size() + 2));
        row("a pack cut off within a picture", both.chopped(1));
        row("a pack with an empty picture", pack({png, ""}));
        row("a pack with a length below 0", number(1) + number(-5) + png);
        row("a pack with a length of two billion", number(1) + number(INT_MAX) + png);
        row("a pack with a text", pack({png, "no picture"}));
        row("a picture of 60,000 x 60,000", grown(jpeg, 60'000));
    }
    void theContentDecides() {
        QFETCH(QByteArray, file);
        QFETCH(int, count);
        const auto pages = open(file);
        QCOMPARE(pages ? pages->count() : 0, count);
        if (!pages)
            return;
        QTEST(pages->sizeOf(0), "size");
        const QColor color = pages->paint(0, {32, 24}, {0, 0, 32, 24}).pixelColor(30, 2);
        QVERIFY(color.red() > 250 && color.green() < 5);
    }

    void aPictureThatIsClosedLeavesNoMemory() {
        const QByteArray picture = pictureFile({40, 30}, Qt::red);
        const auto openAndClose = [&](int times) {
            for (; times > 0; --times)
                QVERIFY(open(picture));
        };
        openAndClose(10);
        const std::size_t before = __sanitizer_get_current_allocated_bytes();
        openAndClose(100);
        QCOMPARE_LT(__sanitizer_get_current_allocated_bytes(), before + 20'000);
    }

    // Somebody may share such a document.
    void aPageThatTakesForEverIsGivenUp() {
        const auto endless = open(endlessPdf());
        QVERIFY(endless);
        const QFuture<QImage> painting = QtConcurrent::run([endless] {
            return endless->paint(0, {60, 80}, {0, 0, 60, 80});
        });
        QTest::qWait(200);
        const auto other = open(pdf({Qt::red}));
        QVERIFY(other);
        QCOMPARE(other->paint(0, {40, 30}, {0, 0, 40, 30}).pixelColor(30, 20), QColor(Qt::red));
        QVERIFY(!painting.isFinished());
        QVERIFY(painting.result().isNull());
        rusage programs;
        getrusage(RUSAGE_CHILDREN, &programs);
        QCOMPARE_LT(programs.ru_maxrss, 1'200'000); // kB
    }

    void aClosedPageIsNotPaintedOn() {
        auto painter = std::make_unique<media::PagePainter>(open(endlessPdf()));
        painter->want({{0, {60, 80}, {0, 0, 60, 80}}});
        QTest::qWait(200);
        QCOMPARE(QThreadPool::globalInstance()->activeThreadCount(), 1);
        painter = nullptr;
        QVERIFY(QThreadPool::globalInstance()->waitForDone(3000));
    }

    void aPartIsPaintedAsLargeAsItIsAskedFor_data() {
        QTest::addColumn<QByteArray>("file");
        QTest::newRow("PDF") << pdf({Qt::black});
        QImage halves(400, 300, QImage::Format_RGB32);
        halves.fill(Qt::white);
        QPainter(&halves).fillRect(200, 0, 200, 300, Qt::black);
        QBuffer picture;
        halves.save(&picture, "png");
        QTest::newRow("picture") << picture.data();
        QBuffer photo;
        halves.save(&photo, "jpeg", 100);
        QTest::newRow("photo") << photo.data();
    }
    void aPartIsPaintedAsLargeAsItIsAskedFor() {
        QFETCH(QByteArray, file);
        const auto pages = open(file);
        const QImage part = pages->paint(0, {4000, 3000}, {1950, 100, 100, 20});
        QCOMPARE(part.size(), QSize(100, 20));
        QCOMPARE(part.pixelColor(40, 10), QColor(Qt::white));
        QCOMPARE(part.pixelColor(60, 10), QColor(Qt::black));
    }

    void largePicturesShow_data() {
        QTest::addColumn<QByteArray>("file");
        QTest::addColumn<QSize>("size");
        const QSize photo(8660, 5774), scan(4960, 7016); // 50 megapixels, and a sheet of paper
        QTest::newRow("photo") << pictureFile(photo, Qt::red, "jpeg") << photo;
        QTest::newRow("drawing") << pictureFile(photo, Qt::red) << photo;
        QImage empty(scan, QImage::Format_Mono);
        empty.fill(1);
        QBuffer file;
        empty.save(&file, "png", 0);
        QTest::newRow("empty scan") << file.data() << scan;
    }
    void largePicturesShow() {
        QFETCH(QByteArray, file);
        QFETCH(QSize, size);
        const auto pages = open(file);
        QVERIFY(pages);
        QCOMPARE(pages->sizeOf(0), QSizeF(size));
        const QSize shown = size / 10;
        QCOMPARE(pages->paint(0, shown, QRect({}, shown)).size(), shown);
    }

    void aDamagedPictureDoesNoHarm() {
        QByteArray jpeg = pictureFile({2000, 2000}, Qt::red, "jpeg");
        const auto pages = open(jpeg.left(jpeg.size() / 2));
        QVERIFY(pages);
        pages->paint(0, {200, 200}, {0, 0, 200, 200});
    }

private:
    std::shared_ptr<const Pages> open(const QByteArray &content) {
        const QString path = m_directory.filePath(QString::number(++m_files));
        QFile file(path);
        (void)file.open(QFile::WriteOnly);
        file.write(content);
        file.close();
        return Pages::open(path);
    }

    QTemporaryDir m_directory;
    int m_files = 0;
};

PALVANT_SUITE(PagesTest)
#include "PagesTest.moc"
