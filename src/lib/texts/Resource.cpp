/*
 * Keeps the bundles under one root object, where text and richText look them up by name. install
 * writes all bundles before it emits textsChanged, so a view that then sets its texts again finds
 * the new ones.
 */
#include "lib/texts/Resource.h"

#include "lib/texts/Placeholders.h"

namespace palvant {

static constexpr int longestValue = 200; // a name without an end would push the question far down

Resource &Resource::instance() {
    static Resource root;
    return root;
}

void Resource::install(const std::vector<BundlePointer> &bundles) {
    for (const BundlePointer &bundle : bundles)
        write(bundle->name(), QVariant::fromValue<std::shared_ptr<BaseProxyObject>>(bundle));
    emit textsChanged();
}

QString text(const QString &bundle, const QString &key, const QStringList &values) {
    const auto texts = Resource::i().objectAt(bundle);
    return texts ? texts->getFormatedString(key, values) : QString();
}

QString richText(const QString &bundle, const QString &key, const QStringList &values) {
    const QString pattern = text(bundle, key);
    if (pattern.isNull())
        return pattern;
    QStringList shown;
    // Cut before the escaping in filledMarkup: a cut afterwards could split an entity such as
    // "&amp;".
    for (const QString &value : values)
        shown += value.size() > longestValue ? value.left(longestValue) + u'…' : value;
    return filledMarkup(pattern, shown);
}

} // namespace palvant
