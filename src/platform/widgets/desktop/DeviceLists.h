#pragma once

#include <QComboBox>

namespace palvant {

// Lists to choose a device from. They hold the devices of this computer until they are given other names,
// such as those of another participant's devices.
class CamerasList : public QComboBox {
    Q_OBJECT

public:
    explicit CamerasList(const QString &name, QWidget *parent = nullptr);
    void setCameras(const QStringList &names);
};

class MicrophonesList : public QComboBox {
    Q_OBJECT

public:
    explicit MicrophonesList(const QString &name, QWidget *parent = nullptr);
    void setMicrophones(const QStringList &names);
};

} // namespace palvant
