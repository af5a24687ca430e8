#pragma once

#include "lib/records/ObservableList.h"

#include <QDateTime>

namespace palvant {

class LogMessage final : public Record {
public:
    static inline const QString DEBUG = "debug", INFO = "info", WARNING = "warning", ERROR = "error";

    LogMessage(QString caller, QString type, QString message)
        : date(QDateTime::currentDateTime()), caller(std::move(caller)), type(std::move(type)),
          message(std::move(message)) {}

    QString toString() const;
    QString lineOfText() const override { return toString(); }

    const QDateTime date;
    const QString caller;
    const QString type;
    const QString message;
};

// Quick notes for developers, which don't go into the log. The caller is a name or the dotted path of a
// class.
class alog {
public:
    static void debug(const QString &caller, const QString &message, const QVariantList &values = {}) {
        custom(caller, LogMessage::DEBUG, message, values);
    }
    static void info(const QString &caller, const QString &message, const QVariantList &values = {}) {
        custom(caller, LogMessage::INFO, message, values);
    }
    static void warn(const QString &caller, const QString &message, const QVariantList &values = {}) {
        custom(caller, LogMessage::WARNING, message, values);
    }
    static void error(const QString &caller, const QString &message, const QVariantList &values = {}) {
        custom(caller, LogMessage::ERROR, message, values);
    }
    static void custom(const QString &caller, const QString &type, const QString &message,
                       const QVariantList &values = {});

    // Of the latest 75 notes, those whose type the filter lets through, newest first.
    static ObservableList<LogMessage> &logs();
    // The types of notes that logs() holds from now on. "all" stands for every type.
    static void filter(const QStringList &types);

    // Called with every new note.
    static inline std::function<void(const LogMessage &)> advancedFunction;
};

} // namespace palvant
