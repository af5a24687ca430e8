#pragma once

#include <QObject>

#include <atomic>

namespace palvant::media {

// The volume of the whole program, from 0 to 1. Each sound has a volume of its own, which is multiplied by
// this one.
class MasterVolume final : public QObject {
    Q_OBJECT

public:
    static MasterVolume &instance();

    // Any thread may call this.
    float volume() const { return m_volume; }
    void setVolume(float volume);

signals:
    void volumeChanged(float volume);

private:
    MasterVolume() = default;

    std::atomic<float> m_volume = 1;
};

} // namespace palvant::media
