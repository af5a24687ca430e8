#pragma once

#include <QSet>
#include <QVariant>

namespace palvant {

// What the log must not give away: the session's id, passwords, the room's code, addresses of invited people,
// and what participants write to each other.
class Secrets {
public:
    // A short text may stand in others by chance: it is hidden within them only if it is to be hidden always.
    static void add(const QString &secret, bool always = false);
    // With "***" in the place of each secret.
    static QString masked(QString text);

    // The lists that are said to and by this module stay out of the log.
    static void keepLists(const QString &module) { s_private.insert(module); }
    // The values for the log: without secrets, and with long lists cut short.
    static QVariant hidden(const QVariant &values, const QString &module = {});

private:
    static inline QSet<QString> s_all;
    static inline QStringList s_within; // the longest first, since one may hold another
    static inline QSet<QString> s_private;
};

} // namespace palvant
