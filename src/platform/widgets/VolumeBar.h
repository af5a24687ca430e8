#pragma once

#include <QWidget>

class QSlider;

namespace palvant {

class SimpleToggleButton;

// A slider for the volume, and a button that mutes the sound. After muting, the volume is what it was before.
class VolumeBar final : public QWidget {
    Q_OBJECT

public:
    // most: the greatest volume, where 1 is the sound as it comes. The names are for screen readers.
    VolumeBar(double most, const QString &volumeName, const QString &muteName, QWidget *parent = nullptr);

    void setNames(const QString &volumeName, const QString &muteName);

    void setMuteOnly(bool isMuteOnly); // without the slider
    double volume() const;             // 0 while it is muted
    void setVolume(double volume);     // emits no signal

signals:
    void volumeChanged(double volume);

private:
    void showMute();

    SimpleToggleButton *const m_mute;
    QSlider *const m_slider;
};

} // namespace palvant
