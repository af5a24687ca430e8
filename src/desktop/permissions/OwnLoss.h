#pragma once

#include <QString>

#include <functional>

namespace palvant::desktop {

// Hosts who are about to take the meeting out of their own hands are asked first: perhaps nobody can give it
// back. `what` is what they would lose, as the keys of the texts name it: "ownRole", "ownRight" or
// "roleRight".
void confirmOwnLoss(const QString &what, const std::function<void()> &act);

} // namespace palvant::desktop
