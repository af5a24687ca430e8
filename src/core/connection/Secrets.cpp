#include "core/connection/Secrets.h"

namespace palvant {

// A roll of thousands would take longer to log than to read.
static constexpr qsizetype longestList = 200;

void Secrets::add(const QString &secret) {
    if (!secret.isEmpty())
        s_all.insert(secret);
}

QVariant Secrets::hidden(const QVariant &values) {
    if (values.typeId() == QMetaType::QString)
        return s_all.contains(values.toString()) ? "***" : values;
    if (values.typeId() != QMetaType::QVariantList)
        return values;
    QVariantList list = values.toList();
    if (const qsizetype more = list.size() - longestList; more > 0) {
        list.resize(longestList);
        list.append(QString("and %1 more").arg(more));
    }
    for (QVariant &value : list)
        value = hidden(value);
    return list;
}

} // namespace palvant
