#pragma once

#include "core/session/Manager.h"

#include <QHash>
#include <QPointer>

namespace palvant {

// Objects by name: the session's own, and those of a participant who has signed in.
class SessionMap {
public:
    void setObject(const QString &name, QObject *object) { m_objects[name] = object; }
    void setAuthObject(const QString &name, QObject *object) { m_authObjects[name] = object; }
    // The session's own first; none when neither has it.
    QObject *getObject(const QString &name) const;
    void invalidateAuthMap() { m_authObjects.clear(); }

    QList<Manager *> managers() const;

private:
    QHash<QString, QPointer<QObject>> m_objects;
    QHash<QString, QPointer<QObject>> m_authObjects;
};

} // namespace palvant
