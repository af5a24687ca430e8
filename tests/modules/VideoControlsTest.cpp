#include "core/PlayerType.h"
#include "modules/share/views/UniversalVideoControls.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/ScrubBar.h"
#include "platform/widgets/VolumeBar.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using share::UniversalVideoControls;

class VideoControlsTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(test::installTexts());
        PlayerType::setType(PlayerType::WEB);
    }

    void init() {
        told.clear();
        controls = std::make_unique<UniversalVideoControls>();
        controls->resize(800, 50);
        controls->show();
        QCoreApplication::processEvents(); // from now on the bar counts as visible, so the video isn't silent
        const auto tell = [this](const QString &what, double value) {
            told += what + ' ' + QString::number(value, 'g', 2);
        };
        connect(controls.get(), &UniversalVideoControls::playVideo, this, [this] { told += "play"; });
        connect(controls.get(), &UniversalVideoControls::endVideo, this, [this] { told += "end"; });
        connect(controls.get(), &UniversalVideoControls::pauseVideo, this,
                [=](double v) { tell("pause", v); });
        connect(controls.get(), &UniversalVideoControls::seekToVideo, this,
                [=](double v) { tell("seek", v); });
        connect(controls.get(), &UniversalVideoControls::volumeChange, this,
                [=](double v) { tell("volume", v); });
    }

    void tellsWhatIsWanted() {
        controls->play->click(); // the length isn't known yet: some videos tell it only when they play
        controls->setTimes(0, 200);
        QCOMPARE(controls->time->text(), "00:00 / 03:20");
        controls->setTimes(50, 200);
        controls->pause->click();
        QCOMPARE(told, (QStringList{"play", "pause 0.25"}));
        QVERIFY(controls->play->isVisible());
    }

    void seeksWhenItIsLetGo() {
        controls->setTimes(0, 100);
        ScrubBar &bar = *controls->scrubBar;
        const auto at = [&](double ratio) { return QPoint(int(bar.width() * ratio), bar.height() / 2); };
        QTest::mousePress(&bar, Qt::LeftButton, {}, at(0.3));
        QTest::mouseMove(&bar, at(0.5));
        controls->setTimes(10, 100); // the handle doesn't jump while it is dragged
        QCOMPARE(told, QStringList());
        QTest::mouseRelease(&bar, Qt::LeftButton, {}, at(0.5));
        QCOMPARE(told, QStringList{"seek 0.5"});

        controls->setAllowed(false);
        QTest::mouseClick(&bar, Qt::LeftButton, {}, at(0.2));
        controls->play->click();
        QCOMPARE(told.size(), 1);
    }

    void theMouseGoesFromTheBarOntoItsTime() {
        controls->resize(800, 200);
        controls->setTimes(0, 100);
        ScrubBar &bar = *controls->scrubBar;
        bar.showTimes([](double seconds) { return "at " + clockTime(seconds); });
        QTest::mouseMove(controls->windowHandle(), bar.mapTo(controls.get(), bar.rect().center()));
        const auto seen = [&] {
            const auto labels = controls->findChildren<Label *>();
            const auto label =
                std::ranges::find_if(labels, [](const Label *one) { return one->text().startsWith("at "); });
            return label == labels.end() ? nullptr : *label;
        };
        QTRY_VERIFY(seen());
        QTest::mouseMove(controls->windowHandle(), seen()->mapTo(controls.get(), QPoint(2, 2)));
        QTRY_VERIFY(!seen());
    }

    void endsOnce() {
        controls->setTimes(0, 10);
        controls->setTimes(10, 10); // the participant has not pressed play
        controls->setTimes(0, 10);
        controls->play->click();
        controls->setTimes(10, 10);
        controls->setTimes(10, 10);
        controls->play->click();
        QCOMPARE(told, (QStringList{"play", "end"}));
    }

    void remembersTheVolume() {
        auto *slider = controls->volumeBar->findChild<QSlider *>();
        auto *mute = controls->volumeBar->findChild<SimpleToggleButton *>();
        slider->setValue(60);
        mute->click();
        mute->click();
        mute->click();
        slider->setValue(30); // this also ends the muting
        QVERIFY(!mute->isSelected());
        QCOMPARE(told, (QStringList{"volume 0.6", "volume 0", "volume 0.6", "volume 0", "volume 0.3"}));
        told.clear();
        controls->hide();
        QTRY_COMPARE(told, QStringList{"volume 0"});
        controls->show();
        QTRY_COMPARE(told, (QStringList{"volume 0", "volume 0.3"}));
    }

    void knowsNoLengthThatIsNone() {
        for (const double length : {0., -5., qQNaN(), qInf()}) {
            controls->setTimes(3, length);
            QCOMPARE(controls->time->text(), "00:03 / --:--");
            QVERIFY(!controls->scrubBar->isEnabled());
            QCOMPARE(controls->playheadRatio(), 0.);
        }
    }

    void writesTimes_data() {
        QTest::addColumn<double>("seconds");
        QTest::addColumn<QString>("clock");
        QTest::addColumn<QString>("minutes");
        QTest::newRow("none") << 0. << "0:00"
                              << "0:00";
        QTest::newRow("rounded up") << 67.5 << "1:08"
                                    << "1:08";
        QTest::newRow("an hour") << 3725. << "1:02:05"
                                 << "62:05";
        QTest::newRow("no number") << qQNaN() << "0:00"
                                   << "0:00";
    }
    void writesTimes() {
        QFETCH(double, seconds);
        QTEST(clockTime(seconds), "clock");
        QTEST(clockTime(seconds, false), "minutes");
    }

private:
    std::unique_ptr<UniversalVideoControls> controls;
    QStringList told;
};

PALVANT_SUITE(VideoControlsTest)
#include "VideoControlsTest.moc"
