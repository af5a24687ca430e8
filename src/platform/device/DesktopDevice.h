#pragma once

#include "platform/device/Device.h"

#include <QDBusVariant>

namespace palvant {

// Every computer, and also a phone on which Linux runs. It asks for no permissions, and the program leaves
// its screen and its soft keyboard to the system. Escape is its back key.
class DesktopDevice final : public Device {
    Q_OBJECT

public:
    DesktopDevice();
    ~DesktopDevice() override;

    Permission permission(Access) const override { return Permission::Granted; }
    void requestPermission(Access access, std::function<void(Permission)> answer) override;
    QList<DeviceCamera> cameras() const override;

    void keepAwake(bool on) override;
    void requestLandscape() override {}

    QString systemName() const override;
    QStringList languages() const override;
    bool isBackKey(int key) const override { return key == Qt::Key_Escape || key == Qt::Key_Back; }

    bool wantsLessMotion() const override { return m_wantsLessMotion; }

    int keyboardHeight() const override { return 0; }
    void hideKeyboard() override {}
    bool hasSoftKeyboard() const override { return false; }

private slots:
    void settingChanged(const QString &group, const QString &name, const QDBusVariant &value);

private:
    struct Keeper;
    void ask(const Keeper &keeper);

    QHash<QString, uint> m_promises; // the numbers by which they are taken back
    bool m_awake = false;
    bool m_wantsLessMotion = false;
};

} // namespace palvant
