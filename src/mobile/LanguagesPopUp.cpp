#include "mobile/LanguagesPopUp.h"

#include "lib/texts/FlexLocalizer.h"
#include "mobile/MobileManager.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::mobile {

LanguagesPopUp::LanguagesPopUp() : ChooserPopUp(text("mobile", "chooseLanguage")) {
    const FlexLocalizer &localizer = FlexLocalizer::instance();
    for (const LocalePointer &locale : localizer.localesList) {
        const bool isCurrent = locale->idName() == localizer.selectedLocale()->idName();
        addRow(locale->label, isCurrent, [locale] {
            PVAPI::personalDataSetLocale(locale, true);
            MobileManager::instance().settings.setSettings("language", locale->idName);
        });
    }
}

} // namespace palvant::mobile
