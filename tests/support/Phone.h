#pragma once

#include "platform/device/Device.h"

#include <QKeyEvent>

namespace palvant::test {

// A phone that the test controls. The program runs on it as long as this object exists. Make it before the
// window.
class Phone final : public Device {
public:
    // What the participant answers when the system asks for the camera or the microphone, and whether the
    // system is still asking.
    std::map<Access, Permission> permissions{{Access::Camera, Permission::Granted},
                                             {Access::Microphone, Permission::Granted}};
    bool answersAtOnce = true;
    bool isAsking() const { return !m_waiting.isEmpty(); }
    void answer() {
        for (const auto &waiting : std::exchange(m_waiting, {}))
            waiting();
    }

    QList<DeviceCamera> lenses{{"Camera 0", DeviceCamera::Position::Back},
                               {"Camera 1", DeviceCamera::Position::Front}};
    QString system = "Android";
    QStringList locales{"en"};
    bool awake = false;
    int landscapeRequests = 0;
    bool hasKeys = false; // whether there is a real keyboard, as at a computer
    bool isCalm = false;  // whether the participant wants less motion

    void showKeyboard(int height = 150) {
        emit keyboardActivating();
        m_keyboard = height;
        emit keyboardActivated();
    }

    Permission permission(Access access) const override { return permissions.at(access); }
    void requestPermission(Access access, std::function<void(Permission)> answer) override {
        m_waiting << [this, access, answer] { answer(permissions.at(access)); };
        if (answersAtOnce)
            this->answer();
    }
    QList<DeviceCamera> cameras() const override { return lenses; }
    void keepAwake(bool on) override { awake = on; }
    void requestLandscape() override { ++landscapeRequests; }
    QString systemName() const override { return system; }
    QStringList languages() const override { return locales; }
    bool isBackKey(int key) const override { return key == Qt::Key_Back; }
    bool wantsLessMotion() const override { return isCalm; }
    int keyboardHeight() const override { return m_keyboard; }
    void hideKeyboard() override {
        if (std::exchange(m_keyboard, 0))
            emit keyboardDeactivated();
    }
    bool hasSoftKeyboard() const override { return !hasKeys; }

private:
    QList<std::function<void()>> m_waiting;
    int m_keyboard = 0;
};

} // namespace palvant::test
