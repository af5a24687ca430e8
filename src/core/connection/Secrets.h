#pragma once

#include <QSet>
#include <QVariant>

namespace palvant {

// Texts that must not show when calls are logged: the session's id, passwords, the room's code.
class Secrets {
public:
    static void add(const QString &secret);
    // The values for the log: "***" in the place of each secret, also within lists, and long lists cut short.
    static QVariant hidden(const QVariant &values);

private:
    static inline QSet<QString> s_all;
};

} // namespace palvant
