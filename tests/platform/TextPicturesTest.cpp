#include "platform/widgets/TextPictures.h"
#include "platform/widgets/Picture.h"
#include "support/Phone.h"
#include "support/Suite.h"

#include <QDir>
#include <QSignalSpy>
#include <QTextCursor>
#include <QTextDocument>

using namespace palvant;

class TextPicturesTest final : public QObject {
    Q_OBJECT

private slots:
    void eachEmoticonMovesAndRests() {
        const QStringList files = QDir(":/assets/smileys").entryList();
        QCOMPARE(files.size(), 12);
        for (const QString &file : files) {
            const QString name = "smileys/" + QFileInfo(file).baseName();
            const QList<Frame> &frames = movingPicture(name, {40, 40}, 1);
            QVERIFY2(frames.size() > 5, qPrintable(name));
            QVERIFY2(frames.last().end > 1500, qPrintable(name));
            QCOMPARE(frames.first().picture.toImage(), picture(name, Qt::white, {40, 40}, 1).toImage());
        }
    }

    void picturesStandStillIfTheSystemAsksForLessMotion() {
        test::Phone phone;
        QTextDocument text;
        TextPictures pictures(&text);
        QSignalSpy moves(&pictures, &TextPictures::moved);
        QTextCursor cursor(&text);
        TextPictures::insert(cursor, "smileys/NewCrying", 40);
        const auto draw = [&] {
            QImage image(60, 60, QImage::Format_RGB32);
            image.fill(Qt::black);
            QPainter painter(&image);
            text.drawContents(&painter);
            return image;
        };
        const QImage first = draw();
        QVERIFY(moves.wait(test::patience));
        QVERIFY(draw() != first);
        phone.isCalm = true;
        const QImage still = draw();
        moves.wait(test::patience); // one movement was on its way already
        QCOMPARE(draw(), still);
        QVERIFY(!moves.wait(300));
    }
};

PALVANT_SUITE(TextPicturesTest)
#include "TextPicturesTest.moc"
