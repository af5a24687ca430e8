#include "platform/widgets/VolumeBar.h"

#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QSlider>

namespace palvant {

static constexpr int whole = 100; // the slider's value for volume 1

VolumeBar::VolumeBar(double most, const QString &volumeName, const QString &muteName, QWidget *parent)
    : QWidget(parent), m_mute(new SimpleToggleButton("quietButton")), m_slider(new QSlider(Qt::Horizontal)) {
    setNames(volumeName, muteName);
    m_slider->setRange(0, int(most * whole));
    m_slider->setValue(whole);
    m_slider->setFixedWidth(dp(2 * theme::touch));
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(m_mute);
    row->addWidget(m_slider);
    connect(m_mute, &QAbstractButton::toggled, this, [this] {
        showMute();
        emit volumeChanged(volume());
    });
    connect(m_slider, &QSlider::valueChanged, this, [this] {
        if (m_mute->isSelected())
            m_mute->setSelected(false); // this emits volumeChanged()
        else
            emit volumeChanged(volume());
    });
    showMute();
}

void VolumeBar::setNames(const QString &volumeName, const QString &muteName) {
    m_mute->setAccessibleName(muteName);
    m_slider->setAccessibleName(volumeName);
}

void VolumeBar::setMuteOnly(bool isMuteOnly) {
    m_slider->setHidden(isMuteOnly);
}

void VolumeBar::setVolume(double volume) {
    const QSignalBlocker silence(m_slider);
    m_slider->setValue(int(std::lround(volume * whole)));
}

double VolumeBar::volume() const {
    return m_mute->isSelected() ? 0 : double(m_slider->value()) / whole;
}

void VolumeBar::showMute() {
    m_mute->setPicture(m_mute->isSelected() ? "volume_off" : "volume");
}

} // namespace palvant
