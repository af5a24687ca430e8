#include "lib/log/Guard.h"

#include "lib/log/LogUtil.h"

#include <utility>

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.utils.GlobalExceptionHandler");

std::function<void(const Error &)> &failureHandler() {
    static std::function<void(const Error &)> handler;
    return handler;
}

} // namespace

const Trail *Trail::s_innermost = nullptr;

QString Trail::text() {
    QStringList names;
    for (const Trail *one = s_innermost; one; one = one->m_outer)
        names += one->m_name.toString();
    return names.join(" < ");
}

Error::Error(const QString &message, QString name, int id)
    : std::runtime_error(message.toStdString()), m_name(std::move(name)), m_id(id), m_stack(Trail::text()) {}

Error describe(const std::exception &exception) {
    if (const auto *error = dynamic_cast<const Error *>(&exception))
        return *error;
    return Error(QString::fromUtf8(exception.what()));
}

void setFailureHandler(std::function<void(const Error &)> handler) {
    failureHandler() = std::move(handler);
}

void reportFailure(const Error *error) {
    if (!error) {
        log.error("Something was thrown that is no error, in {0}", Trail::text());
        return;
    }
    log.error("{0}: {1} in {2}", error->name(), error->message(), error->stack());

    static bool reporting = false;
    if (reporting || !failureHandler())
        return;
    reporting = true;
    try {
        failureHandler()(*error);
    } catch (const std::exception &another) {
        log.error("The report failed: {0}", another.what());
    } catch (...) {
        log.error("The report failed");
    }
    reporting = false;
}

} // namespace palvant
