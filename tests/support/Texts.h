#pragma once

#include "lib/texts/FlexLocalizer.h"

#include <QSignalSpy>

namespace palvant::test {

// Puts the program's own texts in place, as the start of the program does.
inline bool installTexts(const QString &locale = "en") {
    FlexLocalizer &localizer = FlexLocalizer::instance();
    QSignalSpy changes(&localizer, &FlexLocalizer::localeChanged);
    localizer.loadLocalesList({}, "locales/localesList.xml", locale);
    return changes.wait() && localizer.selectedLocale()->idName() == locale;
}

} // namespace palvant::test
