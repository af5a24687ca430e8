#include "core/session/SessionMap.h"

namespace palvant {

QObject *SessionMap::getObject(const QString &name) const {
    QObject *object = m_objects.value(name);
    return object ? object : m_authObjects.value(name).data();
}

QList<Manager *> SessionMap::managers() const {
    QList<Manager *> managers;
    for (const auto &object : m_objects.values() + m_authObjects.values()) {
        if (auto *manager = qobject_cast<Manager *>(object.data()))
            managers += manager;
    }
    return managers;
}

} // namespace palvant
