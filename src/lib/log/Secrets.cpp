#include "lib/log/Secrets.h"

namespace palvant {

static const QString mask = "***";
static constexpr qsizetype shortestWithin = 6;
// A roll of thousands would take longer to log than to read.
static constexpr qsizetype longestList = 200;

void Secrets::add(const QString &secret, bool always) {
    if (secret.isEmpty())
        return;
    s_all.insert(secret);
    if ((always || secret.size() >= shortestWithin) && !s_within.contains(secret)) {
        s_within.append(secret);
        std::ranges::sort(s_within, std::greater(), &QString::size);
    }
}

QString Secrets::masked(QString text) {
    for (const QString &secret : s_within)
        text.replace(secret, mask);
    return text;
}

QVariant Secrets::hidden(const QVariant &values, const QString &module) {
    if (values.typeId() == QMetaType::QString)
        return s_all.contains(values.toString()) ? mask : masked(values.toString());
    if (values.typeId() != QMetaType::QVariantList)
        return values;
    QVariantList list = values.toList();
    if (const qsizetype more = list.size() - longestList; more > 0) {
        list.resize(longestList);
        list.append(QString("and %1 more").arg(more));
    }
    for (QVariant &value : list) {
        const bool isKept = s_private.contains(module) && value.typeId() == QMetaType::QVariantList;
        value = isKept ? QString("%1 values").arg(value.toList().size()) : hidden(value);
    }
    return list;
}

} // namespace palvant
