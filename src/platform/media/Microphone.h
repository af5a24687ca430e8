#pragma once

#include <QObject>
#include <QThread>

#include <atomic>
#include <memory>

namespace palvant::media {

// The participant's microphone. The object keeps the settings all the time. The device is open only while its
// sound is published or its level is shown.
class Microphone final : public QObject {
    Q_OBJECT

public:
    // How the sound that the program plays is kept out of the microphone's sound.
    struct Echo {
        bool isCancelled = true;
        bool nonLinear = true; // removes more of it, and also a little of a voice that speaks meanwhile
        bool autoGain = true;

        bool operator==(const Echo &) const = default;
    };
    struct Settings {
        QString device;       // the name; if there is no such device, the default one is used
        int gain = 50;        // 0 to 100; 50 leaves the sound as it is
        int silenceLevel = 0; // 0 to 100; quieter sound is not sent
        int quality = 7;      // of the speech codec, 0 to 10
        Echo echo;

        bool operator==(const Settings &) const = default;
    };

    // If no sound comes for so many milliseconds, the microphone has failed. Headsets and sound servers are
    // often away for a few seconds.
    static inline double longestSilence = 15'000;

    explicit Microphone(QObject *parent = nullptr);
    ~Microphone() override;

    const Settings &settings() const { return m_settings; }
    void setSettings(const Settings &settings); // at any time, also while it is published

    // Opens the device. It stays open as long as somebody holds the result.
    std::shared_ptr<void> open();
    int activityLevel() const { return m_level; } // 0 to 100

signals:
    // Comes every 20 ms, unless it is too quiet: a sound message for a stream, and when it was recorded.
    void spoken(const QByteArray &message, double time);
    void settingsChanged();
    void failed(const QString &reason); // the device can't be opened, or has gone

private:
    class Recorder;

    void close();

    Settings m_settings;
    std::weak_ptr<void> m_use;
    std::atomic<int> m_level = 0;
    // Both are null while the device is closed. Each recorder has a new thread: Qt 6.4 would crash with a
    // timer of an object that moves to a thread which has run before.
    std::unique_ptr<QThread> m_thread;
    Recorder *m_recorder = nullptr;
};

} // namespace palvant::media
