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

// Every text that a participant sees, in bundles, from the chosen locale. A bundle that the chosen locale
// doesn't have stays as an earlier locale left it.
class Resource final : public BaseProxyObject {
    Q_OBJECT

public:
    static Resource &instance();
    static Resource &i() { return instance(); }

    // Only FlexLocalizer calls this.
    void install(const std::vector<BundlePointer> &bundles);

signals:
    // The texts of another locale are here: views set theirs again.
    void textsChanged();

private:
    Resource() = default;
};

// Calls the function now and after each change of the language, as long as the owner exists.
template<class Function>
void inEachLanguage(QObject *owner, Function setTexts) {
    QObject::connect(&Resource::i(), &Resource::textsChanged, owner, setTexts);
    setTexts();
}

// The text with the values in place of "{0}", "{1}" and so on. A null text if there is no such key: so one
// can ask whether there is a text for a code from the server.
QString text(const QString &bundle, const QString &key, const QStringList &values = {});

// The same for a text with markup: the values are escaped, and long ones cut.
QString richText(const QString &bundle, const QString &key, const QStringList &values = {});

// The texts of one bundle, for a view with many of them. After `static constexpr TextsOf label{"chat"};`,
// `label("global")` is "General chat".
class TextsOf {
public:
    explicit constexpr TextsOf(const char *bundle) : m_bundle(bundle) {}

    QString operator()(const QString &key, const QStringList &values = {}) const {
        return text(m_bundle, key, values);
    }

private:
    const char *m_bundle;
};

} // namespace palvant
