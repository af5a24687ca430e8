#pragma once

#include <QWidget>

class QSlider;

namespace palvant {

class SimpleToggleButton;

// How loud something is, and silence without forgetting it.
class VolumeBar final : public QWidget {
    Q_OBJECT

public:
    // Up to this: 1 leaves the sound as it is. The names are for screen readers.
    VolumeBar(double most, const QString &volumeName, const QString &muteName, QWidget *parent = nullptr);

    void setNames(const QString &volumeName, const QString &muteName);

    double volume() const;         // 0 while it is muted
    void setVolume(double volume); // emits no signal

signals:
    void volumeChanged(double volume);

private:
    void showMute();

    SimpleToggleButton *const m_mute;
    QSlider *const m_slider;
};

} // namespace palvant
