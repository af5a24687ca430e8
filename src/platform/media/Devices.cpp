#include "platform/media/Devices.h"

#include "platform/media/Errand.h"
#include "platform/media/SoundServer.h"

#include <QFileSystemWatcher>

namespace palvant::media {

namespace {

constexpr int kPause = 2000;       // a sound server gets so long to come back, and to find its devices
constexpr int kLongestWait = 3000; // for the answer of a video device

// Adds a number to the name if another device has the same name.
QString distinct(const QString &name, const QStringList &names) {
    QString result = name;
    for (int number = 2; names.contains(result); ++number)
        result = name + ' ' + QString::number(number);
    return result;
}

} // namespace

Devices &Devices::instance() {
    static Devices devices;
    return devices;
}

Devices::Devices() {
    m_doubt.setSingleShot(true);
    m_doubt.setInterval(kPause);
    connect(&m_doubt, &QTimer::timeout, this, &Devices::keepLatest);
    m_patience.setSingleShot(true);
    m_patience.setInterval(kLongestWait);
    connect(&m_patience, &QTimer::timeout, this, &Devices::readAnswers);
    // Queued, because looking for real devices takes time. By then the program may have chosen another kind.
    QMetaObject::invokeMethod(this, &Devices::watch, Qt::QueuedConnection);
}

Devices::~Devices() = default;

void Devices::watch() {
    if (m_kind != Kind::Real || m_server)
        return;
    connect(new QFileSystemWatcher({VideoDevice::FOLDER}, this), &QFileSystemWatcher::directoryChanged, this,
            &Devices::findCameras);
    findCameras();
    connectToServer();
}

void Devices::findCameras() {
    m_questions.clear();
    m_answers.clear();
    for (const QByteArray &path : VideoDevice::paths()) {
        const int place = int(m_questions.size());
        m_questions.push_back(std::make_unique<Errand<FoundCamera>>(
            [path](auto &mailbox) { mailbox.send(VideoDevice::cameraAt(path)); },
            [this, place](const FoundCamera &found) {
                m_answers[place] = found;
                readAnswers();
            }));
    }
    m_patience.start();
    readAnswers();
}

// Waits for the answers of all devices, so that the cameras come in the order of their numbers: the names of
// equal cameras depend on it. But a camera that hangs must not hide the others. So after a while, it is left
// out until it answers.
void Devices::readAnswers() {
    if (m_patience.isActive() && m_answers.size() < qsizetype(m_questions.size()))
        return;
    QList<VideoDevice::Entry> found;
    for (const FoundCamera &camera : std::as_const(m_answers)) {
        if (camera)
            found += *camera;
    }
    keepCameras(found);
}

// A camera keeps its name and its place as long as it is plugged in. Otherwise a second camera of the same
// model could take its name, and go on air in its place.
void Devices::keepCameras(const QList<VideoDevice::Entry> &found) {
    const QList<NamedCamera> before = m_cameras;
    m_cameras.removeIf([&](const NamedCamera &camera) { return !found.contains(camera.device); });
    QList<VideoDevice::Entry> added = found;
    QStringList names;
    for (const NamedCamera &camera : std::as_const(m_cameras)) {
        added.removeOne(camera.device);
        names += camera.name;
    }
    for (const VideoDevice::Entry &device : std::as_const(added)) {
        names += distinct(device.name, names);
        m_cameras.append({names.last(), device});
    }
    if (m_cameras != before)
        emit changed();
}

void Devices::connectToServer() {
    const bool isFirst = !m_server; // later, playing or recording starts the server
    if (!isFirst)
        m_doubt.start();
    const auto tell = [this](const std::optional<SoundServer::Microphones> &microphones) {
        const auto handle = [this, microphones] {
            if (!microphones)
                return QTimer::singleShot(kPause, this, &Devices::connectToServer);
            QStringList names;
            Microphones found;
            for (const SoundServer::Microphone &microphone : *microphones) {
                names += distinct(microphone.name, names);
                found.insert(microphone.isDefault ? 0 : found.size(), {names.last(), microphone.id});
            }
            follow(found);
        };
        QMetaObject::invokeMethod(this, handle, Qt::QueuedConnection);
    };
    m_server = std::make_unique<SoundServer>(isFirst, tell);
}

// Doesn't believe at once that microphones have gone. A server that has just come back doesn't know its
// microphones yet. And the microphone of a headset is away for a moment when the headset changes from music
// to speech.
void Devices::follow(const Microphones &microphones) {
    const bool haveGone = microphones.isEmpty() && !m_latest.isEmpty();
    m_latest = microphones;
    if (haveGone)
        m_doubt.start(); // from now on, even if there was a doubt already
    if (!m_doubt.isActive())
        keepLatest();
}

void Devices::keepLatest() {
    {
        const std::lock_guard lock(m_mutex);
        if (m_microphones == m_latest)
            return;
        m_microphones = m_latest;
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
    for (const NamedCamera &camera : m_cameras)
        cameras.append({camera.name});
    return cameras;
}

QStringList Devices::microphones() {
    if (m_kind == Kind::Test)
        return {"tone"};
    QStringList names;
    if (m_kind == Kind::None)
        return names;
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

QByteArray Devices::cameraPath(const QString &name) const {
    const auto found = std::ranges::find(m_cameras, name, &NamedCamera::name);
    return found == m_cameras.end() ? QByteArray() : found->device.path;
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
