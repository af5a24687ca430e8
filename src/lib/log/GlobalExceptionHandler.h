#pragma once

#include "lib/log/Errors.h"

#include <QVariantList>

#include <functional>
#include <vector>

namespace palvant {

// While this object exists, it passes every uncaught error of the program to its actions, in order.
class GlobalExceptionHandler {
public:
    using Action = std::function<void(const Error &)>;

    explicit GlobalExceptionHandler(std::vector<Action> handlerActions);
    ~GlobalExceptionHandler();
    Q_DISABLE_COPY_MOVE(GlobalExceptionHandler)
};

// The action that writes an error into the server's log. The function that it is made with sends the line: it
// gets a text with "{0}", "{1}" and so on, and the values for them.
class LogHandlerAction {
public:
    using LogOnServer = std::function<void(const QString &text, const QVariantList &values)>;

    LogHandlerAction(bool isMobile, LogOnServer logOnServer)
        : m_prefix(isMobile ? "[MOBILE_ERROR]" : "[CLIENT_ERROR]"), m_logOnServer(std::move(logOnServer)) {}

    void operator()(const Error &error) const;

private:
    QString m_prefix;
    LogOnServer m_logOnServer;
};

} // namespace palvant
