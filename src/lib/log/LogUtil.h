#pragma once

#include "lib/texts/Placeholders.h"

#include <QDateTime>

namespace palvant {

enum class LogLevel { Debug, Info, Error };

struct LogLine {
    QDateTime time;
    LogLevel level;
    QString category;
    QString message;

    // Date, time, level, category and message, separated by spaces.
    QString text() const;
};

// Gets every log line while it exists.
class LogTarget {
public:
    LogTarget();
    virtual ~LogTarget();
    Q_DISABLE_COPY_MOVE(LogTarget)

    virtual void write(const LogLine &line) = 0;
};

// Writes log lines of one class: the category is the dotted path of the class. "{0}", "{1}" and so on in a
// message stand for the values after it.
class Logger {
public:
    explicit Logger(QString category) : m_category(std::move(category)) {}

    const QString &category() const { return m_category; }

    template<class... Values>
    void debug(const QString &message, const Values &...values) const {
        write(LogLevel::Debug, message, values...);
    }
    template<class... Values>
    void info(const QString &message, const Values &...values) const {
        write(LogLevel::Info, message, values...);
    }
    template<class... Values>
    void error(const QString &message, const Values &...values) const {
        write(LogLevel::Error, message, values...);
    }

    // Whether there is a target. Ask this before you make a message that takes time.
    static bool isHeard();

private:
    template<class... Values>
    void write(LogLevel level, const QString &message, const Values &...values) const {
        if (isHeard())
            send(level, filled(message, {text(values)...}));
    }
    static QString text(const QString &value) { return value; }
    static QString text(const char *value) { return QString::fromUtf8(value); }
    template<class Value>
    static QString text(const Value &value) {
        return textOf(QVariant::fromValue(value));
    }
    void send(LogLevel level, const QString &message) const;

    QString m_category;
};

class LogUtil {
public:
    // The text is the path of a class, such as "org.zelvora.palvant.modules.chat.ChatController".
    static Logger getLogger(const QString &classText) {
        return Logger(QString(classText).replace("::", "."));
    }
};

// Writes a note for developers to the program's debug output. It doesn't go into the log.
void debugOutput(const QString &text);

} // namespace palvant
