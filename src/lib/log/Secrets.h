#pragma once

#include <QVariant>

namespace palvant {

// Marks a value that is sent to the server and that the log must not show:
QVariant secret(const QVariant &value);

// The same for a value that comes from the server. It is the type of a callback's parameter:
template<class Value>
struct Secret : Value {
    using Plain = Value;
    Secret(Value value) : Value(std::move(value)) {}
};

class Secrets {
public:
    // From now on, "***" stands in the log in place of this text. Use it for the session's id, passwords and
    // the room's code. A short text is hidden only where no letter or digit stands directly beside it, since
    // it can be a part of other words by chance.
    static void add(const QString &secret);
    static QString masked(QString text);

    // The values of a call as the log shows them: without the secret values, and only the beginning of a long
    // list.
    static QVariant shown(const QVariant &values);
    // The error that a call was answered with, as the log shows it. The error could quote the secret values
    // of the call, so only its code is shown then.
    static QVariant shownError(const QVariant &error, const QVariantList &values);
    // The values of a call as they are sent to the server.
    static QVariant revealed(const QVariant &values);

private:
    static inline QStringList s_all; // the longest first, since one secret may contain another
};

} // namespace palvant
