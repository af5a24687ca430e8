#pragma once

#include <QVariant>

namespace palvant {

// A value that is said to the server and that the log must not show:
// `remoteCall("inviteUsers", {type, secret(addresses)})`.
QVariant secret(const QVariant &value);

// The same for a value that the server says, as the parameter of a callback:
// `void addMessages(const Secret<QVariantList> &messages)`.
template<class Value>
struct Secret : Value {
    using Plain = Value;
    Secret(Value value) : Value(std::move(value)) {}
};

class Secrets {
public:
    // From now on the log has "***" in the place of this text, wherever it comes from: the session's id,
    // passwords, the room's code. A short text may stand in others by chance, and is hidden only where no
    // letter or digit is beside it.
    static void add(const QString &secret);
    static QString masked(QString text);

    // What the log shows of the values of a call: of a secret one nothing, of a long list its beginning.
    static QVariant shown(const QVariant &values);
    // The values as they are, for the server.
    static QVariant revealed(const QVariant &values);

private:
    static inline QStringList s_all; // the longest first, since one may hold another
};

} // namespace palvant
