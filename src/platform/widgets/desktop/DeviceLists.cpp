#include "platform/widgets/desktop/DeviceLists.h"

#include "platform/media/Devices.h"

namespace palvant {

static void fill(QComboBox *list, const QStringList &names) {
    list->clear();
    list->addItems(names);
}

CamerasList::CamerasList(const QString &name, QWidget *parent) : QComboBox(parent) {
    setAccessibleName(name);
    QStringList names;
    for (const DeviceCamera &camera : media::Devices::instance().cameras())
        names << camera.name;
    setCameras(names);
}

void CamerasList::setCameras(const QStringList &names) {
    fill(this, names);
}

MicrophonesList::MicrophonesList(const QString &name, QWidget *parent) : QComboBox(parent) {
    setAccessibleName(name);
    setMicrophones(media::Devices::instance().microphones());
}

void MicrophonesList::setMicrophones(const QStringList &names) {
    fill(this, names);
}

} // namespace palvant
