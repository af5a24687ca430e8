#include "platform/media/Devices.h"

#include <QAudioDevice>
#include <QCameraDevice>
#include <QMediaDevices>

namespace palvant::media {

Devices &Devices::instance() {
    static Devices devices;
    return devices;
}

Devices::Devices() {
    // Later, as asking for devices takes its time where they are not wanted.
    QMetaObject::invokeMethod(this, &Devices::watch, Qt::QueuedConnection);
}

void Devices::watch() {
    if (m_kind != Kind::Real || findChild<QMediaDevices *>())
        return;
    // PulseAudio holds sound back for up to two seconds where nobody asks for less, which Qt does not.
    if (!qEnvironmentVariableIsSet("PULSE_LATENCY_MSEC"))
        qputenv("PULSE_LATENCY_MSEC", "40");
    auto *real = new QMediaDevices(this);
    connect(real, &QMediaDevices::videoInputsChanged, this, &Devices::changed);
    connect(real, &QMediaDevices::audioInputsChanged, this, &Devices::changed);
    connect(real, &QMediaDevices::audioOutputsChanged, this, &Devices::changed);
}

std::optional<Devices::Kind> Devices::kindNamed(const QString &name) {
    static const QHash<QString, Kind> kinds{
        {"real", Kind::Real}, {"synthetic", Kind::Test}, {"none", Kind::None}};
    const auto found = kinds.find(name);
    return found == kinds.end() ? std::nullopt : std::optional(*found);
}

void Devices::use(Kind kind) {
    if (m_kind.exchange(kind) == kind)
        return;
    watch();
    emit changed();
}

QList<DeviceCamera> Devices::cameras() const {
    using Position = DeviceCamera::Position;
    if (m_kind == Kind::Test)
        return {{"front", Position::Front}, {"back", Position::Back}};
    QList<DeviceCamera> cameras;
    if (m_kind == Kind::None)
        return cameras;
    for (const QCameraDevice &camera : QMediaDevices::videoInputs()) {
        const auto position = camera.position() == QCameraDevice::FrontFace  ? Position::Front
                              : camera.position() == QCameraDevice::BackFace ? Position::Back
                                                                             : Position::None;
        cameras.insert(camera.isDefault() ? 0 : cameras.size(), {camera.description(), position});
    }
    return cameras;
}

QStringList Devices::microphones() const {
    if (m_kind == Kind::Test)
        return {"tone"};
    QStringList microphones;
    if (m_kind == Kind::None)
        return microphones;
    for (const QAudioDevice &microphone : QMediaDevices::audioInputs())
        microphones.insert(microphone.isDefault() ? 0 : microphones.size(), microphone.description());
    return microphones;
}

QString Devices::camera(const QString &name) const {
    QStringList names;
    for (const DeviceCamera &camera : cameras())
        names += camera.name;
    return names.contains(name) ? name : names.value(0);
}

QString Devices::microphone(const QString &name) const {
    const QStringList names = microphones();
    return names.contains(name) ? name : names.value(0);
}

} // namespace palvant::media
