#pragma once

#include "platform/device/Device.h"

namespace palvant {

// A computer: it asks for no permissions, has no soft keyboard and no orientation, and Escape is its back
// key.
class DesktopDevice final : public Device {
    Q_OBJECT

public:
    ~DesktopDevice() override;

    Permission permission(Access) const override { return Permission::Granted; }
    void requestPermission(Access access, std::function<void(Permission)> answer) override;
    QList<DeviceCamera> cameras() const override;

    void keepAwake(bool on) override;
    void requestLandscape() override {}

    QString systemName() const override;
    QString language() const override;
    bool isBackKey(int key) const override { return key == Qt::Key_Escape || key == Qt::Key_Back; }

    int keyboardHeight() const override { return 0; }
    void hideKeyboard() override {}
    bool hasSoftKeyboard() const override { return false; }

private:
    std::optional<uint> m_inhibition;
    bool m_awake = false;
};

} // namespace palvant
