#include "core/connection/Secrets.h"

namespace palvant {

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
    for (QVariant &value : list)
        value = hidden(value);
    return list;
}

} // namespace palvant
