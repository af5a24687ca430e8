#include "platform/media/Devices.h"

#include "platform/media/SoundServer.h"

#include <QCameraDevice>
#include <QMediaDevices>

namespace palvant::media {

namespace {

constexpr int kPause = 2000; // for a sound server to come back, and to find its devices

// The name for one more beside those.
QString distinct(const QString &name, const QStringList &names) {
    QString result = name;
    for (int number = 2; names.contains(result); ++number)
        result = name + ' ' + QString::number(number);
    return result;
}

std::vector<std::pair<QString, QCameraDevice>> realCameras() {
    QStringList names;
    std::vector<std::pair<QString, QCameraDevice>> cameras;
    for (const QCameraDevice &camera : QMediaDevices::videoInputs()) {
        names += distinct(camera.description(), names);
        cameras.emplace_back(names.last(), camera);
    }
    return cameras;
}

} // namespace

Devices &Devices::instance() {
    static Devices devices;
    return devices;
}

Devices::Devices() {
    // Later, as asking for devices takes its time where they are not wanted.
    QMetaObject::invokeMethod(this, &Devices::watch, Qt::QueuedConnection);
}

Devices::~Devices() = default;

void Devices::watch() {
    if (m_kind != Kind::Real || m_server)
        return;
    connect(new QMediaDevices(this), &QMediaDevices::videoInputsChanged, this, &Devices::changed);
    findMicrophones();
}

// Asks again after each change, and waits for a server that has gone.
void Devices::findMicrophones() {
    if (m_isWaiting)
        return;
    if (!m_server || m_server->isLost()) {
        const bool hadServer = m_server != nullptr;
        m_server = std::make_unique<SoundServer>(!hadServer); // later, whoever plays or records starts it
        m_server->watch([this] { QMetaObject::invokeMethod(this, &Devices::findMicrophones); });
        // One that has just come back doesn't know them all yet: none of them has gone.
        m_isWaiting = hadServer || m_server->isLost();
        if (m_isWaiting) {
            return QTimer::singleShot(kPause, this, [this] {
                m_isWaiting = false;
                findMicrophones();
            });
        }
    }
    QStringList names;
    QList<std::pair<QString, QByteArray>> found;
    for (const SoundServer::Microphone &microphone : m_server->microphones()) {
        names += distinct(microphone.name, names);
        found.insert(microphone.isDefault ? 0 : found.size(), {names.last(), microphone.id});
    }
    {
        const std::lock_guard lock(m_mutex);
        if (m_microphones == found)
            return;
        m_microphones = found;
    }
    emit changed();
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
    for (const auto &[name, camera] : realCameras()) {
        const auto position = camera.position() == QCameraDevice::FrontFace  ? Position::Front
                              : camera.position() == QCameraDevice::BackFace ? Position::Back
                                                                             : Position::None;
        cameras.insert(camera.isDefault() ? 0 : cameras.size(), {name, position});
    }
    return cameras;
}

QStringList Devices::microphones() {
    if (m_kind == Kind::Test)
        return {"tone"};
    QStringList names;
    if (m_kind == Kind::None)
        return names;
    if (QThread::currentThread() == thread())
        watch();
    const std::lock_guard lock(m_mutex);
    for (const auto &[name, id] : m_microphones)
        names += name;
    return names;
}

QString Devices::camera(const QString &name) const {
    QStringList names;
    for (const DeviceCamera &camera : cameras())
        names += camera.name;
    return names.contains(name) ? name : names.value(0);
}

QString Devices::microphone(const QString &name) {
    const QStringList names = microphones();
    return names.contains(name) ? name : names.value(0);
}

QCameraDevice Devices::cameraDevice(const QString &name) {
    for (const auto &[known, camera] : realCameras()) {
        if (known == name)
            return camera;
    }
    return {};
}

QByteArray Devices::microphoneId(const QString &name) const {
    const std::lock_guard lock(m_mutex);
    for (const auto &[known, id] : m_microphones) {
        if (known == name)
            return id;
    }
    return {};
}

} // namespace palvant::media
