#pragma once

#include "platform/device/Device.h"
#include "platform/media/VideoDevice.h"

#include <QMap>
#include <QObject>
#include <QTimer>

#include <atomic>
#include <mutex>

namespace palvant::media {

template<class Report>
class Errand;
class SoundServer;

// The names of all cameras and microphones. The default device comes first. If two devices have the same
// name, the second one gets a number behind its name. Real devices are found a moment after the start.
class Devices final : public QObject {
    Q_OBJECT

public:
    // Test: the cameras "front" and "back" give a moving picture, the microphone "tone" gives a tone, and
    // nobody hears what is played. None: there are no devices.
    enum class Kind { Real, Test, None };

    static Devices &instance();

    // The kind for a value of the program's option --devices: "real", "synthetic" or "none".
    static std::optional<Kind> kindNamed(const QString &name);
    void use(Kind kind); // call this before any device is opened
    Kind kind() const { return m_kind; }

    QList<DeviceCamera> cameras() const;
    QStringList microphones();

    // Returns the same name if there is such a device, or else the name of the default device. A null string
    // if there is no device at all.
    QString camera(const QString &name) const;
    QString microphone(const QString &name);

    // Finds the real device of this name, in the form in which the system knows it.
    QByteArray cameraPath(const QString &name) const;
    QByteArray microphoneId(const QString &name) const;

signals:
    void changed(); // a device came or went

private:
    Devices();
    ~Devices() override;
    using Microphones = QList<std::pair<QString, QByteArray>>; // names and ids
    using FoundCamera = std::optional<VideoDevice::Entry>;     // null: the video device isn't a camera
    struct NamedCamera {
        QString name;
        VideoDevice::Entry device;

        bool operator==(const NamedCamera &) const = default;
    };

    void watch();
    void findCameras();
    void readAnswers();
    void keepCameras(const QList<VideoDevice::Entry> &found);
    void connectToServer();
    void follow(const Microphones &microphones);
    void keepLatest();

    std::atomic<Kind> m_kind = Kind::Real;
    std::vector<std::unique_ptr<Errand<FoundCamera>>> m_questions; // to the video devices, by number
    QMap<int, FoundCamera> m_answers;                              // by the place of the question
    QTimer m_patience; // while it runs, the cameras that have answered wait for the others
    QList<NamedCamera> m_cameras;
    std::unique_ptr<SoundServer> m_server;
    Microphones m_latest; // the latest list from the server
    QTimer m_doubt;       // while it runs, that list may not be complete
    mutable std::mutex m_mutex;
    Microphones m_microphones;
};

} // namespace palvant::media
