#include "platform/widgets/desktop/DeviceLists.h"

#include "platform/device/Device.h"
#include "platform/media/Devices.h"

#include <QSignalBlocker>

namespace palvant {

DeviceList::DeviceList(const QString &name, QStringList (*devices)(), QWidget *parent) : QComboBox(parent) {
    setAccessibleName(name);
    addItems(devices());
    m_following = connect(&media::Devices::instance(), &media::Devices::changed, this,
                          [this, devices] { fill(devices()); });
}

void DeviceList::setNames(const QStringList &names) {
    disconnect(m_following);
    fill(names);
}

QStringList DeviceList::names() const {
    QStringList names;
    for (int i = 0; i < count(); ++i)
        names << itemText(i);
    return names;
}

// The chosen device stays chosen. If it has gone, the first one is used in its place.
void DeviceList::fill(const QStringList &names) {
    if (names == this->names())
        return;
    const QString before = currentText();
    {
        const QSignalBlocker blocker(this);
        const bool isNothingChosen = count() > 0 && currentIndex() < 0;
        hidePopup();
        clear();
        addItems(names);
        setCurrentIndex(isNothingChosen ? -1 : std::max(0, findText(before)));
    }
    if (currentText() != before)
        emit currentIndexChanged(currentIndex());
}

CamerasList::CamerasList(const QString &name, QWidget *parent)
    : DeviceList(
          name,
          [] {
              QStringList names;
              for (const DeviceCamera &camera : Device::instance().cameras())
                  names << camera.name;
              return names;
          },
          parent) {}

MicrophonesList::MicrophonesList(const QString &name, QWidget *parent)
    : DeviceList(
          name, [] { return media::Devices::instance().microphones(); }, parent) {}

} // namespace palvant
