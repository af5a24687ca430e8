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

// What the views ask of the phone or computer they run on. One object stands for it, made before the first
// view; a later one, such as a test's phone, takes its place for as long as it lives.
class Device : public QObject {
    Q_OBJECT

public:
    enum class Access { Camera, Microphone };

    Device();
    ~Device() override;

    static Device &instance();

    virtual Permission permission(Access access) const = 0;
    // The answer may come at once, or when the participant has given it. Unknown: there is no such device,
    // or asking failed.
    virtual void requestPermission(Access access, std::function<void(Permission)> answer) = 0;
    // The default camera comes first.
    virtual QList<DeviceCamera> cameras() const = 0;

    virtual void keepAwake(bool on) = 0;
    virtual void requestLandscape() = 0;

    // "Android", "iOS", "Linux", "Windows", "macOS".
    virtual QString systemName() const = 0;
    // Two letters, such as "ru".
    virtual QString language() const = 0;
    virtual bool isBackKey(int key) const = 0;
    // The participant has asked the system for less animation.
    virtual bool wantsLessMotion() const = 0;

    // How much of the window the soft keyboard covers from below, in Qt's pixels.
    virtual int keyboardHeight() const = 0;
    virtual void hideKeyboard() = 0;
    // It comes up by itself for whatever text field has the focus.
    virtual bool hasSoftKeyboard() const = 0;

signals:
    void keyboardActivating(); // is about to show
    void keyboardActivated();
    void keyboardDeactivated();

private:
    Device *m_before;
};

} // namespace palvant
