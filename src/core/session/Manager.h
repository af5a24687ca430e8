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
    // Why the manager could not start.
    const QString &faultDescription() const { return m_faultDescription; }

signals:
    // Emitted at the next tick of the session clock after the status was set, also if the manager could not
    // start.
    void managerInitialized();

protected:
    // Sets the status and announces it. An error says why the manager could not start.
    void dispatchInitialized(const QString &error = {});
    void setStatus(const QString &status) { m_status = status; }

private:
    QString m_name;
    QString m_status = STATUS_INITIAL;
    QString m_faultDescription;
};

} // namespace palvant
