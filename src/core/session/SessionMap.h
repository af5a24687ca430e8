#pragma once

#include "core/session/Manager.h"

#include <QHash>
#include <QPointer>

namespace palvant {

// Two maps of objects by name: one for the session, and one for the participant who has signed in.
class SessionMap {
public:
    void setObject(const QString &name, QObject *object) { m_objects[name] = object; }
    void setAuthObject(const QString &name, QObject *object) { m_authObjects[name] = object; }
    // Looks in the session's map first. Returns a null pointer if the name is in neither map.
    QObject *getObject(const QString &name) const;
    void invalidateAuthMap() { m_authObjects.clear(); }

    QList<Manager *> managers() const;

private:
    QHash<QString, QPointer<QObject>> m_objects;
    QHash<QString, QPointer<QObject>> m_authObjects;
};

} // namespace palvant
