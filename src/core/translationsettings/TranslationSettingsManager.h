#pragma once

#include "platform/device/Device.h"

#include <optional>

namespace palvant {

// The participant's camera and microphone: whether they may be used, and which camera it is.
class TranslationSettingsManager final : public QObject {
    Q_OBJECT

public:
    // The answers of the device. Unknown: it has no such thing, or asking failed.
    static inline const QString GRANTED = "granted";
    static inline const QString DENIED = "denied";
    static inline const QString UNKNOWN = "unknown";

    static inline const QString FRONT = "front";
    static inline const QString BACK = "back";

    static TranslationSettingsManager &instance();

    static bool isCameraPermissionGranted();
    static bool isMicrophonePermissionGranted();
    // The answer comes once: at once when access is granted already, else when the participant has given it.
    using Answered = std::function<void(const QString &answer)>;
    static void requestCamera(Answered answered);
    static void requestMicrophone(Answered answered);

    // The first one there; none when there is none.
    static std::optional<DeviceCamera> getCameraByLocation(const QString &position);
    // The last one when none has that name; none only without any camera.
    static std::optional<DeviceCamera> getCameraByName(const QString &name);
    // How the choice of a camera is kept: "front", "back", or its name where it is at neither side.
    static QString getCameraPosition(const DeviceCamera &camera);

    // The camera that the phone broadcasts with, kept like that.
    const QString &mobileCamera() const { return m_mobileCamera; }
    void setMobileCamera(const QString &camera);

signals:
    void cameraChanged();

private:
    QString m_mobileCamera;
};

} // namespace palvant
