#pragma once

#include <QHash>
#include <QObject>
#include <QStringList>
#include <QVariant>

#include <initializer_list>
#include <memory>

namespace palvant {

// An open set of named values that announces every write, also one that changes nothing. A value that was
// never written reads as an invalid QVariant.
class BaseProxyObject : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    QVariant getPropertyByName(const QString &key) const { return m_properties.value(key); }
    QVariant operator[](const QString &key) const { return getPropertyByName(key); }
    void write(const QString &key, const QVariant &value);

    // The value as a keyed object, where it is one.
    std::shared_ptr<BaseProxyObject> objectAt(const QString &key) const;
    // A member of such a value; invalid when either is missing.
    QVariant getPropertyByPath(const QString &key, const QString &member) const;

    // The text with its placeholders filled; null when there is none.
    QString getFormatedString(const QString &key, const QStringList &values = {}) const;

    // In the order in which they were first written.
    const QStringList &keys() const { return m_keys; }
    QString toString() const;

    static bool getConjunction(std::initializer_list<bool> flags);
    static bool getDisjunction(std::initializer_list<bool> flags);

signals:
    void propertyChanged(const QString &key, const QVariant &value);

private:
    QHash<QString, QVariant> m_properties;
    QStringList m_keys;
};

} // namespace palvant

Q_DECLARE_METATYPE(std::shared_ptr<palvant::BaseProxyObject>)
