#pragma once

#include <QObject>
#include <QThread>

#include <atomic>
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
        bool nonLinear = true; // takes out more of it, and a little of who speaks meanwhile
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

    explicit Microphone(QObject *parent = nullptr);
    ~Microphone() override;

    const Settings &settings() const { return m_settings; }
    void setSettings(const Settings &settings); // at any time, also while it is published

    // Opens the device for as long as anyone holds the result.
    std::shared_ptr<void> open();
    int activityLevel() const { return m_level; } // 0 to 100

signals:
    // Every 20 ms a sound message of a stream, and when it was recorded.
    void spoken(const QByteArray &message, double time);
    void settingsChanged();
    void failed(const QString &reason); // the device can't be opened, or has gone

private:
    class Recorder;

    void close();

    Settings m_settings;
    std::weak_ptr<void> m_use;
    std::atomic<int> m_level = 0;
    QThread m_thread;               // of the recorder
    Recorder *m_recorder = nullptr; // while it is open
};

} // namespace palvant::media
