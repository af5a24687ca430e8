#pragma once

#include "lib/texts/FlexLocalizer.h"
#include "support/Patience.h"

#include <QSignalSpy>

namespace palvant::test {

// Loads the program's texts, as the program does when it starts.
inline bool installTexts(const QString &locale = "en") {
    FlexLocalizer &localizer = FlexLocalizer::instance();
    QSignalSpy changes(&localizer, &FlexLocalizer::localeChanged);
    localizer.loadLocalesList({}, "locales/localesList.xml", {locale});
    return changes.wait(patience) && localizer.selectedLocale()->idName() == locale;
}

} // namespace palvant::test
