#pragma once

#include "lib/records/BaseProxyObject.h"

#include <vector>

namespace palvant {

// The texts of one area of the program, by key.
class ResourceBundleEX final : public BaseProxyObject {
public:
    explicit ResourceBundleEX(QString name) : m_name(std::move(name)) {}

    const QString &name() const { return m_name; }

private:
    QString m_name;
};

using BundlePointer = std::shared_ptr<ResourceBundleEX>;

// Every text that a participant sees: bundles by name, as the chosen locale gives them. A bundle that only an
// earlier locale had stays.
class Resource final : public BaseProxyObject {
    Q_OBJECT

public:
    static Resource &instance();
    static Resource &i() { return instance(); }

    // For the localiser alone.
    void install(const std::vector<BundlePointer> &bundles);

signals:
    // All texts of a locale are in place: views set theirs anew.
    void textsChanged();

private:
    Resource() = default;
};

// Sets texts now, and anew with each other language, as long as the owner lives.
template<class Function>
void inEachLanguage(QObject *owner, Function setTexts) {
    QObject::connect(&Resource::i(), &Resource::textsChanged, owner, setTexts);
    setTexts();
}

// The text with "{0}", "{1}" and so on filled; null when there is none, as for a server code that is not
// known.
QString text(const QString &bundle, const QString &key, const QStringList &values = {});

// The same for texts that hold markup: the values are escaped.
QString richText(const QString &bundle, const QString &key, const QStringList &values = {});

} // namespace palvant
