#pragma once

#include "platform/device/Device.h"

#include <QObject>
#include <QTimer>

#include <atomic>
#include <mutex>

class QCameraDevice;

namespace palvant::media {

class SoundServer;

// The cameras and microphones that there are, by name, the default one first. Where two have the same name,
// the second one gets a number behind it.
class Devices final : public QObject {
    Q_OBJECT

public:
    // Test: the cameras "front" and "back" give a moving picture, the microphone "tone" a tone, and what is
    // played goes nowhere. None: a computer without any of them.
    enum class Kind { Real, Test, None };

    static Devices &instance();

    // The program's option --devices, as "real", "synthetic" or "none"; chosen before anything is opened.
    static std::optional<Kind> kindNamed(const QString &name);
    void use(Kind kind);
    Kind kind() const { return m_kind; }

    QList<DeviceCamera> cameras() const;
    QStringList microphones();

    // The one of that name, or else the default one; null when there is none at all.
    QString camera(const QString &name) const;
    QString microphone(const QString &name);

    // Real ones, as the system knows them.
    static QCameraDevice cameraDevice(const QString &name);
    QByteArray microphoneId(const QString &name) const;

signals:
    void changed(); // one came or went

private:
    Devices();
    ~Devices() override;
    using Microphones = QList<std::pair<QString, QByteArray>>; // names and ids

    void watch();
    void connectToServer();
    void follow(const Microphones &microphones);
    void keepLatest();

    std::atomic<Kind> m_kind = Kind::Real;
    std::unique_ptr<SoundServer> m_server;
    Microphones m_latest; // that the server has told
    QTimer m_doubt;       // while it runs, the server may not know them all
    mutable std::mutex m_mutex;
    Microphones m_microphones;
};

} // namespace palvant::media
