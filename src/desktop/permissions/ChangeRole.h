#pragma once

#include <QString>

#include <functional>

namespace palvant::desktop {

// Gives a participant another role. Hosts who change their own role are asked first, since they may lose the
// right to change it back. If they keep it, `kept` is called.
void changeRole(const QString &userId, const QString &roleId, const std::function<void()> &kept = {});

} // namespace palvant::desktop
