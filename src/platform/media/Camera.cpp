#include "platform/media/Camera.h"

#include "platform/media/Av.h"
#include "platform/media/CameraSource.h"
#include "platform/media/Devices.h"

namespace palvant::media {

Camera::Camera(QObject *parent) : QObject(parent) {
    connect(&Devices::instance(), &Devices::changed, this, &Camera::followDevices);
}

Camera::~Camera() = default;

void Camera::setSettings(const Settings &settings) {
    const Settings before = std::exchange(m_settings, settings);
    if (before == settings)
        return;
    const auto device = [](const Settings &of) { return std::tuple(of.device, of.size, of.frameRate); };
    if (!m_use.expired() && device(before) != device(settings))
        start();
    emit settingsChanged();
}

std::shared_ptr<void> Camera::open() {
    std::shared_ptr<void> use = m_use.lock();
    if (!use) {
        use = {this, [camera = QPointer(this)](void *) {
                   if (camera)
                       camera->m_source = nullptr;
               }};
        m_use = use;
    }
    if (!m_source)
        start();
    return use;
}

// If the open device has gone, no other one takes over by itself: it may show what nobody is meant to see.
void Camera::followDevices() {
    const Devices &devices = Devices::instance();
    if (m_source && devices.camera(m_device) != m_device)
        emit m_source->failed("The camera has gone");
    else if (!m_use.expired() && devices.camera(m_settings.device) != m_device)
        start();
}

void Camera::start() {
    m_source = nullptr; // closed first: a device can't be open twice
    Settings settings = m_settings;
    settings.device = m_device = Devices::instance().camera(m_settings.device);
    m_source = CameraSource::open(settings);
    if (m_source) {
        const auto fail = [this, source = QPointer(m_source.get())](const QString &reason) {
            if (!source) // it was closed meanwhile
                return;
            m_source = nullptr;
            emit failed(reason);
        };
        // Queued, because a receiver of these signals may close the device.
        connect(m_source.get(), &CameraSource::taken, this, &Camera::deliver, Qt::QueuedConnection);
        connect(m_source.get(), &CameraSource::failed, this, fail, Qt::QueuedConnection);
    } else {
        QMetaObject::invokeMethod(
            this, [this] { emit failed("There is no camera"); }, Qt::QueuedConnection);
    }
}

// A device often gives more pictures than the settings ask for. Leaves out the surplus.
void Camera::deliver(const Frame &frame) {
    if (frame.isNull()) // a damaged picture
        return;
    const double now = steadyTime();
    const double period = 1000. / std::max(m_settings.frameRate, 1);
    if (now < m_next - period / 4)
        return;
    m_next = std::max(m_next, now - period) + period;
    emit frameTaken(frame);
}

} // namespace palvant::media
