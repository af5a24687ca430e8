#pragma once

#include "platform/media/Frame.h"

#include <QObject>

namespace palvant::media {

class CameraSource;

// The participant's camera. The object keeps the settings all the time. The device is open only while its
// picture is shown or published.
class Camera final : public QObject {
    Q_OBJECT

public:
    struct Settings {
        QString device; // the name; if there is no such device, the default one is used
        QSize size{320, 240};
        int frameRate = 15;
        int keyFrame = 15; // each time after so many pictures
        int bitRate = 0;   // kbit/s; 0: no limit, the quality decides
        int quality = 80;  // 1 to 100
        bool useH264 = true;

        bool operator==(const Settings &) const = default;
    };

    explicit Camera(QObject *parent = nullptr);
    ~Camera() override;

    const Settings &settings() const { return m_settings; }
    void setSettings(const Settings &settings); // at any time, also while it is published

    // Opens the device. It stays open as long as somebody holds the result, or until it fails. Then the next
    // call tries it again.
    std::shared_ptr<void> open();
    bool isInUse() const { return !m_use.expired(); }

signals:
    void frameTaken(const palvant::media::Frame &frame);
    void settingsChanged();
    void failed(const QString &reason); // the device can't be opened, gives no pictures, or has gone

private:
    void followDevices();
    void start();
    void deliver(const Frame &frame);

    Settings m_settings;
    std::weak_ptr<void> m_use;
    std::unique_ptr<CameraSource> m_source;
    QString m_device;  // the name of the open device
    double m_next = 0; // when the next picture is wanted
};

} // namespace palvant::media
