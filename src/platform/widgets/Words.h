#pragma once

#include <QCoreApplication>

namespace palvant {

// A text that belongs to a control itself, such as "Close". It stands in the bundle "controls" of each
// locale; ControlTexts, on the floor above, finds it there. At QEvent::LanguageChange, a control has to ask
// again.
inline QString word(const char *key) {
    return QCoreApplication::translate("controls", key);
}

} // namespace palvant
