#include "platform/media/CameraSource.h"

#include "platform/media/Av.h"
#include "platform/media/Devices.h"

#include <QCamera>
#include <QCameraDevice>
#include <QMediaCaptureSession>
#include <QVideoFrame>
#include <QVideoSink>

#include <numbers>

namespace palvant::media {

namespace {

class RealCamera final : public CameraSource {
public:
    RealCamera(const QCameraDevice &device, const Camera::Settings &settings) : m_camera(device) {
        if (const QCameraFormat format = choose(device, settings); !format.isNull())
            m_camera.setCameraFormat(format);
        m_session.setCamera(&m_camera);
        m_session.setVideoSink(&m_sink);
        connect(&m_sink, &QVideoSink::videoFrameChanged, this, [this](const QVideoFrame &frame) {
            if (frame.isValid())
                emit taken(Frame(frame));
        });
        connect(&m_camera, &QCamera::errorOccurred, this,
                [this](QCamera::Error, const QString &reason) { emit failed(reason); });
        m_camera.start();
    }

private:
    // Returns the smallest format that is large and fast enough, or else the largest format.
    static QCameraFormat choose(const QCameraDevice &device, const Camera::Settings &settings) {
        const auto pixels = [](QSize size) { return size.width() * size.height(); };
        const auto rate = [&](const QCameraFormat &format) {
            return std::min(format.maxFrameRate(), float(settings.frameRate));
        };
        const auto isEnough = [&](const QCameraFormat &format) {
            return format.resolution().width() >= settings.size.width() &&
                   format.resolution().height() >= settings.size.height();
        };
        const auto isBetter = [&](const QCameraFormat &one, const QCameraFormat &other) {
            if (isEnough(one) != isEnough(other))
                return isEnough(one);
            if (rate(one) != rate(other))
                return rate(one) > rate(other);
            const int difference = pixels(one.resolution()) - pixels(other.resolution());
            return isEnough(one) ? difference < 0 : difference > 0;
        };
        const QList<QCameraFormat> formats = device.videoFormats();
        const auto best = std::min_element(formats.begin(), formats.end(), isBetter);
        return best == formats.end() ? QCameraFormat() : *best;
    }

    QMediaCaptureSession m_session;
    QVideoSink m_sink;
    QCamera m_camera;
};

// Gives a picture of coloured bars. In front of them a white disc moves in a circle, once in four seconds.
class TestCamera final : public CameraSource {
public:
    explicit TestCamera(const Camera::Settings &settings)
        : m_size(settings.size.boundedTo({1920, 1920})), m_isBack(settings.device == "back") {
        m_timer.setTimerType(Qt::PreciseTimer);
        connect(&m_timer, &QTimer::timeout, this, [this] { emit taken(Frame(draw())); });
        m_timer.start(1000 / std::clamp(settings.frameRate, 1, 60));
    }

private:
    QImage draw() const {
        QImage image(m_size, QImage::Format_RGB32);
        QPainter painter(&image);
        const QList<QColor> bars = m_isBack ? QList<QColor>{"#204080", "#2060a0", "#2080c0"}
                                            : QList<QColor>{"#a03020", "#c06020", "#c09020"};
        for (int i = 0; i < bars.size(); ++i)
            painter.fillRect(m_size.width() * i / int(bars.size()), 0, m_size.width(), m_size.height(),
                             bars[i]);
        const double angle = steadyTime() / 4000 * 2 * std::numbers::pi;
        const double radius = std::min(m_size.width(), m_size.height()) / 3.;
        const QPointF middle(m_size.width() / 2., m_size.height() / 2.);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(Qt::white);
        painter.drawEllipse(middle + QPointF(std::cos(angle), std::sin(angle)) * radius, radius / 4,
                            radius / 4);
        return image;
    }

    const QSize m_size;
    const bool m_isBack;
    QTimer m_timer;
};

} // namespace

std::unique_ptr<CameraSource> CameraSource::open(const Camera::Settings &settings) {
    if (settings.device.isNull())
        return nullptr;
    if (Devices::instance().kind() == Devices::Kind::Test)
        return std::make_unique<TestCamera>(settings);
    const QCameraDevice device = Devices::cameraDevice(settings.device);
    return device.isNull() ? nullptr : std::make_unique<RealCamera>(device, settings);
}

} // namespace palvant::media
