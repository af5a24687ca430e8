#include "platform/media/VideoEncoder.h"
#include "platform/media/Frame.h"
#include "support/Suite.h"

using namespace palvant::media;

namespace {

// Encodes a picture in which everything moves. Returns the bit rate in kbit/s.
double bitRate(const Camera::Settings &settings) {
    constexpr int seconds = 6;
    VideoEncoder encoder;
    QRandomGenerator chance(1);
    QImage picture(settings.size, QImage::Format_RGB32);
    qsizetype bytes = 0;
    for (int i = 0; i < seconds * settings.frameRate; ++i) {
        for (int y = 0; y < picture.height(); ++y) {
            for (int x = 0; x < picture.width(); ++x) {
                const int grey = (x + 3 * i) % 64 + (y + i) % 48 + int(chance.bounded(16));
                picture.setPixel(x, y, qRgb(grey, 2 * grey, grey));
            }
        }
        for (const QByteArray &message :
             encoder.encode(Frame(picture), i * 1000. / settings.frameRate, settings))
            bytes += message.size();
    }
    return bytes * 8. / 1000 / seconds;
}

} // namespace

class VideoEncoderTest final : public QObject {
    Q_OBJECT

private slots:
    void keepsToTheBitRate_data();
    void keepsToTheBitRate();
};

void VideoEncoderTest::keepsToTheBitRate_data() {
    QTest::addColumn<bool>("useH264");
    QTest::newRow("H.264") << true;
    QTest::newRow("plain") << false;
}

void VideoEncoderTest::keepsToTheBitRate() {
    QFETCH(bool, useH264);
    Camera::Settings settings;
    settings.useH264 = useH264;
    settings.quality = 100;
    settings.bitRate = 400;
    const double limited = bitRate(settings);
    QVERIFY2(limited > 280 && limited < 480, qPrintable(QString::number(limited)));

    // Without a limit, the quality decides.
    settings.bitRate = 0;
    const double good = bitRate(settings);
    settings.quality = 30;
    const double poor = bitRate(settings);
    QVERIFY2(good > 2 * poor, qPrintable(QString("%1, %2").arg(good).arg(poor)));
}

PALVANT_SUITE(VideoEncoderTest)
#include "VideoEncoderTest.moc"
