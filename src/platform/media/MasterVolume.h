#pragma once

#include <QObject>

#include <atomic>

namespace palvant::media {

// The one volume over all sound of the program, from 0 to 1. Whatever sounds multiplies its own with it.
class MasterVolume final : public QObject {
    Q_OBJECT

public:
    static MasterVolume &instance();

    // Any thread may ask.
    float volume() const { return m_volume; }
    void setVolume(float volume);

signals:
    void volumeChanged(float volume);

private:
    MasterVolume() = default;

    std::atomic<float> m_volume = 1;
};

} // namespace palvant::media
