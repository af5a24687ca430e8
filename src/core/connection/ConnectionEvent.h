#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

class ConnectionObject;

// Tells whether the connection to the room was accepted, has failed or has ended.
class ConnectionEvent final : public BasicEvent {
public:
    static inline const QString SUCCESS = "success";
    static inline const QString FAILED = "failed";
    static inline const QString REJECTED = "reject";
    static inline const QString CLOSED = "closed";

    explicit ConnectionEvent(const QString &type, ConnectionObject *object = nullptr)
        : BasicEvent(type), m_object(object) {}

    // A null pointer in the replay of a file, which has no server. If the connection has ended, the object
    // exists only until the event was delivered.
    ConnectionObject *object() const { return m_object; }

private:
    ConnectionObject *m_object;
};

} // namespace palvant
