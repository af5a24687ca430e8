#pragma once

#include "platform/device/Device.h"

#include <QObject>

#include <atomic>

namespace palvant::media {

// The cameras and microphones that there are, by name, the default one first.
class Devices final : public QObject {
    Q_OBJECT

public:
    // Test: the cameras "front" and "back" give a moving picture, the microphone "tone" a tone, and what is
    // played goes nowhere. None: a computer without any of them.
    enum class Kind { Real, Test, None };

    static Devices &instance();

    // The program's option --devices, as "real", "synthetic" or "none"; chosen before anything is opened.
    static std::optional<Kind> kindNamed(const QString &name);
    void use(Kind kind);
    Kind kind() const { return m_kind; }

    QList<DeviceCamera> cameras() const;
    QStringList microphones() const;

    // The one of that name, or else the default one; null when there is none at all.
    QString camera(const QString &name) const;
    QString microphone(const QString &name) const;

signals:
    void changed(); // one came or went, also of those that play sound

private:
    Devices();
    void watch();

    std::atomic<Kind> m_kind = Kind::Real;
};

} // namespace palvant::media
