#pragma once

#include <QStringList>
#include <QVariant>

namespace palvant {

// A value as people read it: "null" where there is no value, and commas between the items of a list.
QString textOf(const QVariant &value);
QStringList textsOf(const QVariantList &values);

// Puts the values in place of "{0}", "{1}" and so on; "{}" means "{0}". A placeholder inside a value isn't
// filled, and a placeholder for which there is no value stays as it is.
QString filled(const QString &pattern, const QStringList &values);

// The same for a pattern with markup: the values are escaped.
QString filledMarkup(const QString &pattern, const QStringList &values);

} // namespace palvant
