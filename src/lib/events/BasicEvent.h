#pragma once

#include <QString>

#include <memory>

namespace palvant {

// A notice for the whole program. A subclass adds its payload and its types as constants.
class BasicEvent {
public:
    explicit BasicEvent(QString type, bool bubbles = false, bool cancelable = false)
        : m_type(std::move(type)), m_bubbles(bubbles), m_cancelable(cancelable) {}
    virtual ~BasicEvent() = default;

    const QString &type() const { return m_type; }
    bool bubbles() const { return m_bubbles; }
    bool cancelable() const { return m_cancelable; }

    // Sends this event on the bus, and returns when every handler has run.
    void dispatch() const;

private:
    QString m_type;
    bool m_bubbles;
    bool m_cancelable;
};

} // namespace palvant
