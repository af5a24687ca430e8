#include "platform/widgets/BlinkImage.h"
#include "support/Suite.h"

using namespace palvant;

class ImageTest : public QObject {
    Q_OBJECT

private slots:
    void pictureFollowsTheStyleName() {
        ImageEX image;
        image.setSource(QString("lock"));
        QCOMPARE(image.source(), "lock");
        image.setStyleName("mic_onIco");
        QCOMPARE(image.source(), "mic");
        image.setStyleName({});
        QVERIFY(image.isEmpty());
        image.setSource(QPixmap(4, 4));
        image.setStyleName("no such style");
        QVERIFY(image.isEmpty());
    }

    void blinksWhileAsked() {
        BlinkImage image("mic_onIco");
        QSignalSpy changed(&image, &BlinkImage::animateChanged);
        image.setAnimate(false);
        QCOMPARE(changed.size(), 0);
        auto *fade = image.findChild<QAbstractAnimation *>();

        image.setAnimate(true);
        QCOMPARE(changed.size(), 1);
        CommitPass::validateNow();
        QCOMPARE(fade->state(), QAbstractAnimation::Stopped); // it starts when the image is complete
        QTRY_COMPARE(fade->state(), QAbstractAnimation::Running);

        fade->pause();
        for (const auto &[time, opacity] :
             {std::pair(0, 1.0), {300, 0.5}, {600, 0.0}, {900, 0.5}, {1200, 1.0}, {1800, 0.0}}) {
            fade->setCurrentTime(time);
            QCOMPARE(image.opacity() + 1, opacity + 1);
        }

        image.setAnimate(false);
        CommitPass::validateNow();
        QCOMPARE(image.opacity(), 1.0);
        QCOMPARE(fade->state(), QAbstractAnimation::Stopped);
    }
};

PALVANT_SUITE(ImageTest)
#include "ImageTest.moc"
