#pragma once

#include <QString>

#include <stdexcept>

namespace palvant {

// A failure of our own: what a report of it tells. `stack` is the trail of handlers it was thrown in.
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
