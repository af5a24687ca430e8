#pragma once

#include <QString>

#include <stdexcept>

namespace palvant {

// An error that our own code throws. `stack` names the handlers that were running when the error was made,
// innermost first.
class Error : public std::runtime_error {
public:
    explicit Error(const QString &message, QString name = "Error", int id = 0);

    QString message() const { return QString::fromUtf8(what()); }
    const QString &name() const { return m_name; }
    int id() const { return m_id; }
    const QString &stack() const { return m_stack; }

private:
    QString m_name;
    int m_id;
    QString m_stack;
};

class ArgumentError : public Error {
public:
    explicit ArgumentError(const QString &message) : Error(message, "ArgumentError") {}
};

class IllegalOperationError : public Error {
public:
    explicit IllegalOperationError(const QString &message) : Error(message, "IllegalOperationError") {}
};

} // namespace palvant
