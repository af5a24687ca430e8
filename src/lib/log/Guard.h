#pragma once

#include "lib/log/Errors.h"

#include <exception>

namespace palvant {

// Names a handler while it runs, so that the report of an error can say where it happened. text() lists all
// running handlers, innermost first.
class Trail {
public:
    explicit Trail(QStringView name) : m_name(name), m_outer(s_innermost) { s_innermost = this; }
    ~Trail() { s_innermost = m_outer; }
    Q_DISABLE_COPY_MOVE(Trail)

    static QString text();

private:
    QStringView m_name;
    const Trail *m_outer;
    static const Trail *s_innermost;
};

// Makes an `Error` of any exception. An `Error` stays as it is, and any other exception gets the name
// "Error".
Error describe(const std::exception &exception);

// Logs an error and passes it to the failure handler. If the handler throws, too, that is only logged.
// nullptr means that something was thrown that isn't an exception. This is only logged as well.
void reportFailure(const Error *error);
void setFailureHandler(std::function<void(const Error &)> handler);

// Runs a function, and reports its exception instead of passing it on. Use this for every function that the
// event loop, a timer, the bus or the server calls. Returns false after an exception.
template<class Function>
bool guarded(QStringView name, Function &&function) {
    const Trail trail(name);
    try {
        function();
        return true;
    } catch (const std::exception &exception) {
        const Error error = describe(exception);
        reportFailure(&error);
    } catch (...) {
        reportFailure(nullptr);
    }
    return false;
}

} // namespace palvant
