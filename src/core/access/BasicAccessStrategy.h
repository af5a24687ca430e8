#pragma once

#include <QObject>
#include <QStringList>

namespace palvant {

// A rule: one access value, and the names of the view properties that follow it.
class BasicAccessStrategy : public QObject {
    Q_OBJECT

public:
    static inline const QString ENABLED_MODE = "enabled";
    static inline const QString VISIBLE_MODE = "visible";
    static inline const QString INCLUDE_IN_LAYOUT_MODE = "includeInLayout";

    // What follows a rule that names nothing else.
    static inline const QStringList SHOWN = {VISIBLE_MODE, INCLUDE_IN_LAYOUT_MODE};

    bool access() const { return m_access; }
    const QStringList &bindSiteFields() const { return m_fields; }

signals:
    void accessChanged(bool access);

protected:
    explicit BasicAccessStrategy(QStringList fields = SHOWN) : m_fields(std::move(fields)) {}

    void setAccess(bool access) {
        if (std::exchange(m_access, access) != access)
            emit accessChanged(access);
    }

private:
    const QStringList m_fields;
    bool m_access = false;
};

} // namespace palvant
