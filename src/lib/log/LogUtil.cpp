#include "lib/log/LogUtil.h"

#include "lib/log/Secrets.h"

#include <QLoggingCategory>

namespace palvant {

namespace {

Q_LOGGING_CATEGORY(palvant, "palvant")

std::vector<LogTarget *> &targets() {
    static std::vector<LogTarget *> all;
    return all;
}

} // namespace

QString LogLine::text() const {
    static constexpr const char *names[] = {"[DEBUG]", "[INFO]", "[ERROR]"};
    return time.toLocalTime().toString("yyyy.MM.dd HH:mm:ss.zzz") + ' ' + names[int(level)] + ' ' + category +
           ' ' + message;
}

LogTarget::LogTarget() {
    targets().push_back(this);
}

LogTarget::~LogTarget() {
    std::erase(targets(), this);
}

bool Logger::isHeard() {
    return !targets().empty();
}

void Logger::send(LogLevel level, const QString &message) const {
    const LogLine line{QDateTime::currentDateTimeUtc(), level, m_category, Secrets::masked(message)};
    const auto all = targets();
    for (LogTarget *target : all)
        target->write(line);
}

void debugOutput(const QString &text) {
    qCDebug(palvant).noquote() << text;
}

} // namespace palvant
