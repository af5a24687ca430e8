#include "platform/media/CameraSource.h"

#include "platform/media/Av.h"
#include "platform/media/Devices.h"
#include "platform/media/Errand.h"
#include "platform/media/VideoDevice.h"

#include <numbers>
#include <system_error>

namespace palvant::media {

namespace {

class RealCamera final : public CameraSource {
public:
    RealCamera(const QByteArray &path, const Camera::Settings &settings)
        : m_filming([=](Filming::Mailbox &mailbox) { film(path, settings, mailbox); },
                    [this](const Report &report) { handle(report); }) {
        // Seconds are counted one by one. So the time doesn't count in which the whole program stood still,
        // such as that in which a laptop was closed.
        connect(&m_second, &QTimer::timeout, this, [this] {
            if (++m_secondsWithoutPicture == kLongestWait)
                emit failed("No picture comes");
        });
        m_second.start(1000);
    }

private:
    using Report = std::variant<Frame, QString>; // a picture, or why no more pictures come
    using Filming = Errand<Report>;

    static constexpr int kLongestWait = 7;    // seconds; some cameras take several for their first picture
    static constexpr int kLongestBusy = 2000; // milliseconds

    // A busy camera is tried again for a while: after a change of the settings, the errand before this one is
    // still switching it off.
    static void film(const QByteArray &path, const Camera::Settings &settings, Filming::Mailbox &mailbox) {
        const double start = steadyTime();
        while (mailbox.isRead()) {
            try {
                VideoDevice device(path, settings.size, settings.frameRate);
                while (mailbox.isRead()) {
                    if (const Frame frame = device.read(); !frame.isNull())
                        mailbox.send(frame);
                }
            } catch (const std::system_error &fault) {
                if (fault.code() != std::errc::device_or_resource_busy || steadyTime() - start > kLongestBusy)
                    return mailbox.send(QString(fault.what()));
                std::this_thread::sleep_for(std::chrono::milliseconds(50));
            }
        }
    }

    void handle(const Report &report) {
        m_secondsWithoutPicture = 0;
        if (const Frame *frame = std::get_if<Frame>(&report))
            emit taken(*frame);
        else
            emit failed(std::get<QString>(report));
    }

    QTimer m_second;
    int m_secondsWithoutPicture = 0;
    const Filming m_filming;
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
    return std::make_unique<RealCamera>(Devices::instance().cameraPath(settings.device), settings);
}

} // namespace palvant::media
