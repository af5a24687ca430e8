#include "platform/widgets/ForeignPicture.h"
#include "platform/media/PictureReader.h"
#include "room/Portal.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

QByteArray file(const char *format, const QSize &size = {32, 24}) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::red);
    QBuffer buffer;
    image.save(&buffer, format);
    return buffer.data();
}

// A GIF of four pixels. It is written out here, since Qt can't write GIF files.
const QByteArray gif = QByteArray::fromBase64("R0lGODlhAgACAIAAAP8AAAAAACH5BAAAAAAALAAAAAACAAIAAAIChFEAOw==");
const QByteArray svg =
    "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'><rect width='9' height='9'/></svg>";

// A JPEG that repeats an empty scan 20,000 times.
QByteArray endless() {
    return QByteArray::fromHex("ffd8ffdb004300") + QByteArray(64, 1) +
           QByteArray::fromHex("ffc2000b080800080001011100" // 2048 x 2048
                               "ffc40014000100000000000000000000000000000000"
                               "ffc400141001000000000000000000000000000000e0"
                               "ffda0008010100000000") +
           QByteArray(8192, 0) +
           (QByteArray::fromHex("ffda0008010100013f00") + QByteArray(8, 0)).repeated(20'000) +
           QByteArray::fromHex("ffd9");
}

// A PNG with a hundred texts of 8 MB each, in 800 KB.
QByteArray talkative() {
    const auto number = [](quint32 value) {
        QByteArray bytes(4, 0);
        qToBigEndian(value, bytes.data());
        return bytes;
    };
    const QByteArray text = qCompress(QByteArray(7'900'000, 'x'), 9).mid(4);
    QByteArray part = QByteArray("zTXtkey\0\0", 9) + text;
    quint32 sum = ~0u;
    for (const char byte : part) {
        sum ^= quint8(byte);
        for (int bit = 0; bit < 8; ++bit)
            sum = sum >> 1 ^ (sum & 1 ? 0xedb88320 : 0);
    }
    part = number(quint32(part.size() - 4)) + part + number(~sum);
    constexpr int start = 33; // the first part follows
    return file("png").insert(start, part.repeated(100));
}

} // namespace

class ForeignPictureTest final : public QObject {
    Q_OBJECT

private slots:
    void takesFewKindsWithinLimits_data() {
        QTest::addColumn<QByteArray>("data");
        QTest::addColumn<QSize>("size");
        QTest::newRow("PNG") << file("png") << QSize(32, 24);
        QTest::newRow("JPEG") << file("jpeg") << QSize(32, 24);
        QTest::newRow("GIF") << gif << QSize(2, 2);
        QTest::newRow("another kind") << file("bmp") << QSize();
        QTest::newRow("a drawing") << svg << QSize();
        QTest::newRow("too wide") << file("png", {2049, 1}) << QSize();
        QTest::newRow("too many bytes") << file("png") + QByteArray(2 * 1024 * 1024, ' ') << QSize();
        QTest::newRow("too many scans") << endless() << QSize();
        QTest::newRow("broken off") << file("png").left(60) << QSize();
        QTest::newRow("nothing") << QByteArray() << QSize();
    }
    void takesFewKindsWithinLimits() {
        QFETCH(QByteArray, data);
        QFETCH(QSize, size);
        QCOMPARE(foreignPicture(data).isNull(), size.isEmpty());
        if (size.isValid())
            QCOMPARE(foreignPicture(data).size(), size);
    }

    // The picture says that it is so large that it would need 2.4 GB.
    void aSmallFileHoldsNoHugePicture() {
        QByteArray jpeg = QByteArray::fromHex("ffd8ffdb004300") + QByteArray(64, 1) +
                          QByteArray::fromHex("ffc20011084e204e2003011100021100031100" // 20,000 x 20,000
                                              "ffc40014000100000000000000000000000000000000"
                                              "ffda000c03010002000300000000");
        jpeg += QByteArray(50'000, 0);
        QVERIFY(media::PictureReader(jpeg).read({800, 800}, {0, 0, 800, 800}).isNull());
    }

    void aSmallFileHoldsNoLongTexts() {
        const QByteArray png = talkative();
        QCOMPARE_LT(png.size(), 2 * 1024 * 1024);
        const std::clock_t start = std::clock(); // it doesn't count while other programs run
        QCOMPARE(foreignPicture(png).size(), QSize(32, 24));
        QCOMPARE_LT(std::clock() - start, 2 * CLOCKS_PER_SEC);
    }

    void loadsOnlyFromTheWeb() {
        room::Portal portal;
        portal.files["/ann.png"] = {.body = file("png")};
        portal.files["/endless.png"] = {.body = QByteArray(3 * 1024 * 1024, 'x')};
        portal.files["/away.png"] = {.status = 302, .location = "file:///etc/hostname"};
        QTemporaryFile local;
        QVERIFY(local.open());
        local.write(file("png"));
        local.flush();
        const QList<QUrl> addresses{portal.address() + "ann.png",          portal.address() + "endless.png",
                                    portal.address() + "away.png",         portal.address() + "nobody.png",
                                    QUrl::fromLocalFile(local.fileName()), QUrl("ann.png")};
        QMap<int, QSize> sizes;
        {
            QObject object;
            QWidget view; // a QPointer to a QWidget is still set while it emits destroyed()
            for (QObject *gone : {&object, static_cast<QObject *>(&view)})
                loadForeignPicture(addresses[0], gone, [](const QPixmap &) { QFAIL("nobody waits for it"); });
        }
        for (int i = 0; i < addresses.size(); ++i)
            loadForeignPicture(addresses[i], this,
                               [&sizes, i](const QPixmap &picture) { sizes[i] = picture.size(); });
        QVERIFY(sizes.isEmpty());
        QTRY_COMPARE(sizes.size(), addresses.size());
        QCOMPARE(sizes.take(0), QSize(32, 24));
        for (const QSize &size : sizes)
            QVERIFY(size.isEmpty());
    }
};

PALVANT_SUITE(ForeignPictureTest)
#include "ForeignPictureTest.moc"
