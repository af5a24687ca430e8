#include "lib/records/BaseProxyObject.h"

#include "lib/texts/Placeholders.h"

namespace palvant {

void BaseProxyObject::write(const QString &key, const QVariant &value) {
    if (!m_properties.contains(key))
        m_keys += key;
    m_properties.insert(key, value);
    emit propertyChanged(key, value);
}

std::shared_ptr<BaseProxyObject> BaseProxyObject::objectAt(const QString &key) const {
    return getPropertyByName(key).value<std::shared_ptr<BaseProxyObject>>();
}

QVariant BaseProxyObject::getPropertyByPath(const QString &key, const QString &member) const {
    const auto object = objectAt(key);
    return object ? object->getPropertyByName(member) : QVariant();
}

QString BaseProxyObject::getFormatedString(const QString &key, const QStringList &values) const {
    const QVariant value = getPropertyByName(key);
    return value.isValid() ? filled(textOf(value), values) : QString();
}

QString BaseProxyObject::toString() const {
    QString text = "supported property: ";
    for (const QString &key : m_keys)
        text += key + ',';
    return text;
}

bool BaseProxyObject::getConjunction(std::initializer_list<bool> flags) {
    return std::all_of(flags.begin(), flags.end(), [](bool flag) { return flag; });
}

bool BaseProxyObject::getDisjunction(std::initializer_list<bool> flags) {
    return std::any_of(flags.begin(), flags.end(), [](bool flag) { return flag; });
}

} // namespace palvant
