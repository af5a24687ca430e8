#pragma once

#include <QCoreApplication>

namespace palvant {

// What a control says by itself: "Close", say. The floor of the texts answers, from the locale's bundle
// "controls"; a control asks again at QEvent::LanguageChange.
inline QString word(const char *key) {
    return QCoreApplication::translate("controls", key);
}

} // namespace palvant
