#pragma once

#include <QObject>

#include <functional>

namespace palvant {

enum class Permission { Granted, Denied, Unknown };

struct DeviceCamera {
    enum class Position { None, Front, Back };

    QString name;
    Position position = Position::None;
};

// The phone or the computer on which the program runs. The one object of this class is made before the first
// view. If another object is made later, such as a phone for a test, it is used in place of the first one
// until it is deleted.
class Device : public QObject {
    Q_OBJECT

public:
    enum class Access { Camera, Microphone };

    Device();
    ~Device() override;

    static Device &instance();

    virtual Permission permission(Access access) const = 0;
    // The function may be called at once, or after the participant has answered. Permission::Unknown means
    // that there is no such device, or that asking has failed.
    virtual void requestPermission(Access access, std::function<void(Permission)> answer) = 0;
    // The default camera comes first.
    virtual QList<DeviceCamera> cameras() const = 0;

    virtual void keepAwake(bool on) = 0;
    virtual void requestLandscape() = 0;

    // "Android", "iOS", "Linux", "Windows", "macOS".
    virtual QString systemName() const = 0;
    // The languages that the participant has asked the system for, the preferred one first: "ru", "en".
    virtual QStringList languages() const = 0;
    virtual bool isBackKey(int key) const = 0;
    // Whether the participant has asked the system for less animation.
    virtual bool wantsLessMotion() const = 0;

    // How much of the window the soft keyboard covers, from the lower edge up, in Qt's pixels.
    virtual int keyboardHeight() const = 0;
    virtual void hideKeyboard() = 0;
    // Whether a soft keyboard opens when a text field gets the focus.
    virtual bool hasSoftKeyboard() const = 0;

signals:
    void keyboardActivating(); // the soft keyboard is about to open
    void keyboardActivated();
    void keyboardDeactivated();

private:
    Device *m_before;
};

} // namespace palvant
