#include "platform/media/TiledPicture.h"
#include "support/Documents.h"
#include "support/Suite.h"

#include <QtTest>

using palvant::media::TiledPicture;
using palvant::test::pictureFile;

class TiledPictureTest : public QObject {
    Q_OBJECT

private slots:
    // A replay that jumps far ahead brings so many parts at once.
    void manyPartsAreDecodedQuickly() {
        TiledPicture picture;
        QSignalSpy changes(&picture, &TiledPicture::changed);
        picture.setWhole(pictureFile({100, 100}, Qt::white));
        QImage expected(100, 100, QImage::Format_RGB32);
        expected.fill(Qt::white);
        QPainter painter(&expected);
        const QByteArray red = pictureFile({20, 20}, Qt::red), blue = pictureFile({10, 30}, Qt::blue);
        for (int i = 0; i < 20'000; ++i) {
            const QPoint place(i * 7 % 80, i * 13 % 70);
            const bool isRed = i % 3 == 0;
            picture.setPart(isRed ? red : blue, place);
            painter.fillRect(QRect(place, isRed ? QSize(20, 20) : QSize(10, 30)), isRed ? Qt::red : Qt::blue);
        }
        painter.end();
        QTRY_COMPARE(picture.image(), expected);
        QVERIFY2(changes.size() < 10'000, qPrintable(QString::number(changes.size())));
    }
};

PALVANT_SUITE(TiledPictureTest)

#include "TiledPictureTest.moc"
