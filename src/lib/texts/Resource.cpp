#include "lib/texts/Resource.h"

#include "lib/texts/Placeholders.h"

namespace palvant {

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
    return pattern.isNull() ? pattern : filledMarkup(pattern, values);
}

} // namespace palvant
