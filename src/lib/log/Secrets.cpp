#include "lib/log/Secrets.h"

namespace palvant {

namespace {

struct Marked {
    QVariant value;
};

const QString mask = "***";
constexpr qsizetype shortestInsideWords = 6;
// The log shows only so many values of a list: it would take too long to write the thousands of participants.
constexpr qsizetype longestList = 200;

const Marked *marked(const QVariant &value) {
    const bool isMarked = value.metaType() == QMetaType::fromType<Marked>();
    return isMarked ? static_cast<const Marked *>(value.constData()) : nullptr;
}

bool isList(const QVariant &value) {
    return value.typeId() == QMetaType::QVariantList;
}

bool holdsSecret(const QVariant &value) {
    return marked(value) || (isList(value) && std::ranges::any_of(value.toList(), holdsSecret));
}

} // namespace

QVariant secret(const QVariant &value) {
    return QVariant::fromValue(Marked{value});
}

void Secrets::add(const QString &secret) {
    if (secret.isEmpty() || s_all.contains(secret))
        return;
    s_all.append(secret);
    std::ranges::sort(s_all, std::greater(), &QString::size);
}

QString Secrets::masked(QString text) {
    const auto isPartOfWord = [&](qsizetype at) {
        return at >= 0 && at < text.size() && text.at(at).isLetterOrNumber();
    };
    for (const QString &secret : s_all) {
        for (qsizetype at = 0; (at = text.indexOf(secret, at)) >= 0;) {
            const qsizetype end = at + secret.size();
            if (secret.size() < shortestInsideWords && (isPartOfWord(at - 1) || isPartOfWord(end))) {
                ++at;
                continue;
            }
            text.replace(at, secret.size(), mask);
            at += mask.size();
        }
    }
    return text;
}

QVariant Secrets::shown(const QVariant &values) {
    if (const Marked *secret = marked(values))
        return isList(secret->value) ? QString("%1 values").arg(secret->value.toList().size()) : mask;
    if (!isList(values))
        return values;
    QVariantList list = values.toList();
    if (const qsizetype more = list.size() - longestList; more > 0) {
        list.resize(longestList);
        list.append(QString("and %1 more").arg(more));
    }
    for (QVariant &value : list)
        value = shown(value);
    return list;
}

QVariant Secrets::shownError(const QVariant &error, const QVariantList &values) {
    return holdsSecret(values) ? error.toMap().value("code", mask) : error;
}

QVariant Secrets::revealed(const QVariant &values) {
    if (const Marked *secret = marked(values))
        return secret->value;
    if (!isList(values))
        return values;
    QVariantList list = values.toList();
    for (qsizetype i = 0; i < list.size(); ++i) {
        if (isList(list.at(i)) || marked(list.at(i)))
            list[i] = revealed(list.at(i));
    }
    return list;
}

} // namespace palvant
