#pragma once

#include <QComboBox>

namespace palvant {

// A list to choose a device from. It shows the devices of this computer, also those that are plugged in
// later, until it is given other names, such as those of another participant's devices.
class DeviceList : public QComboBox {
    Q_OBJECT

public:
    void setNames(const QStringList &names);
    QStringList names() const;

protected:
    DeviceList(const QString &name, QStringList (*devices)(), QWidget *parent);

private:
    void fill(const QStringList &names);

    QMetaObject::Connection m_following;
};

class CamerasList final : public DeviceList {
public:
    explicit CamerasList(const QString &name, QWidget *parent = nullptr);
};

class MicrophonesList final : public DeviceList {
public:
    explicit MicrophonesList(const QString &name, QWidget *parent = nullptr);
};

} // namespace palvant
