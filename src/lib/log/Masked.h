#pragma once

#include <QVariantMap>

namespace palvant {

// The start parameters as the log may hold them: without session ids, passwords, codes and the like.
QString masked(const QVariantMap &parameters);

} // namespace palvant
