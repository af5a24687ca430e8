#pragma once

#include <QVariantMap>

namespace palvant {

// The start parameters for the log. In place of session ids, passwords, codes and the like stands "***".
QString masked(const QVariantMap &parameters);

} // namespace palvant
