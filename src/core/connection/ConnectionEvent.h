#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

class ConnectionObject;

// What became of the connection to the room.
class ConnectionEvent final : public BasicEvent {
public:
    static inline const QString SUCCESS = "success";
    static inline const QString FAILED = "failed";
    static inline const QString REJECTED = "reject";
    static inline const QString CLOSED = "closed";

    explicit ConnectionEvent(const QString &type, ConnectionObject *object = nullptr)
        : BasicEvent(type), m_object(object) {}

    // None where there is no server. After its end it lives only as long as the event.
    ConnectionObject *object() const { return m_object; }

private:
    ConnectionObject *m_object;
};

} // namespace palvant
