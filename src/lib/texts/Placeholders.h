#pragma once

#include <QStringList>
#include <QVariant>

namespace palvant {

// A value as people read it: "null" for an absent one, lists separated by commas.
QString textOf(const QVariant &value);
QStringList textsOf(const QVariantList &values);

// Fills "{0}", "{1}" and so on in one pass, so that what a value holds stays as it is. "{}" is "{0}"; a
// placeholder without a value stays.
QString filled(const QString &pattern, const QStringList &values);

// For patterns that hold markup: the values are escaped.
QString filledMarkup(const QString &pattern, const QStringList &values);

} // namespace palvant
