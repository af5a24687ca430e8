#pragma once

#include <QObject>

namespace palvant {

// A long-lived service of the session, reached by its name.
class Manager : public QObject {
    Q_OBJECT

public:
    static inline const QString STATUS_INITIAL = "initial";
    static inline const QString STATUS_INITIALIZED = "initialized";
    static inline const QString STATUS_ERROR = "error";

    explicit Manager(QString name, QObject *parent = nullptr) : QObject(parent), m_name(std::move(name)) {}

    const QString &name() const { return m_name; }
    const QString &status() const { return m_status; }
    // Why it could not start.
    const QString &faultDescription() const { return m_faultDescription; }

signals:
    // On a tick of the session clock after the status was set.
    void managerInitialized();

protected:
    // With an error the manager could not start; it is announced all the same.
    void dispatchInitialized(const QString &error = {});
    void setStatus(const QString &status) { m_status = status; }

private:
    QString m_name;
    QString m_status = STATUS_INITIAL;
    QString m_faultDescription;
};

} // namespace palvant
