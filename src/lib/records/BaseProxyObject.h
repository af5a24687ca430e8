#pragma once

#include <QHash>
#include <QObject>
#include <QStringList>
#include <QVariant>

#include <initializer_list>
#include <memory>

namespace palvant {

// Any number of values, each with a name. propertyChanged() is emitted for every write, even if the value
// stays the same. A value that was never written reads as an invalid QVariant.
class BaseProxyObject : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    QVariant getPropertyByName(const QString &key) const { return m_properties.value(key); }
    QVariant operator[](const QString &key) const { return getPropertyByName(key); }
    void write(const QString &key, const QVariant &value);

    // The value if it is itself a BaseProxyObject, otherwise a null pointer.
    std::shared_ptr<BaseProxyObject> objectAt(const QString &key) const;
    // A value inside such an object. An invalid QVariant if the object or the value is missing.
    QVariant getPropertyByPath(const QString &key, const QString &member) const;

    // The value as a text, with the given values in place of "{0}", "{1}" and so on. A null text if there is
    // no such value.
    QString getFormatedString(const QString &key, const QStringList &values = {}) const;

    // In the order in which the keys were first written.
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
