#pragma once

#include <QObject>

#include <memory>

namespace palvant::media {

// The participant's microphone. One object lasts and keeps the settings; the device itself is open only while
// somebody publishes or watches it.
class Microphone final : public QObject {
    Q_OBJECT

public:
    // Keeps out of the microphone what the program plays.
    struct Echo {
        bool isCancelled = true;
        int path = 128; // milliseconds that an echo may take
        bool nonLinear = true;
        bool autoGain = true;

        bool operator==(const Echo &) const = default;
    };
    struct Settings {
        QString device;       // its name; another one takes its place when it is gone
        int gain = 50;        // 0 to 100; 50 leaves the sound as it is
        int silenceLevel = 0; // what is quieter, 0 to 100, is not sent
        int quality = 7;      // of the speech codec, 0 to 10
        Echo echo;

        bool operator==(const Settings &) const = default;
    };

    using QObject::QObject;
    ~Microphone() override;

    const Settings &settings() const { return m_settings; }
    void setSettings(const Settings &settings); // at any time, also while it is published

    // Opens the device for as long as anyone holds the result.
    std::shared_ptr<void> open();
    int activityLevel() const; // 0 to 100, while it is open

signals:
    void settingsChanged();
    void failed(const QString &reason); // the device can't be opened, or has gone

private:
    Settings m_settings;
    std::weak_ptr<void> m_use;
};

} // namespace palvant::media
