#pragma once

#include "lib/log/Errors.h"

#include <exception>

namespace palvant {

// The names of the handlers that are running, innermost first. Costs nothing until a failure asks for it.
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

// What went wrong, as a report tells it: an `Error` as it is, any other exception under the name "Error".
Error describe(const std::exception &exception);

// Logs a failure and hands it to the handler of uncaught errors. A failure in there is only logged.
// Without a description something was thrown that is no error; that is only logged.
void reportFailure(const Error *error);
void setFailureHandler(std::function<void(const Error &)> handler);

// Runs what the event loop, a timer, the bus or the server asks for. No exception gets out.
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
