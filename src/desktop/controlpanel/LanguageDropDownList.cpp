#include "desktop/controlpanel/LanguageDropDownList.h"

#include "core/PlayerType.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant::desktop {

static ObservableList<LocaleEX> &locales() {
    return controlpanel::ControlPanelModule::getInstance().model()->locales;
}

LanguageDropDownList::LanguageDropDownList()
    : ToggleButtonWithIcon("language"), languageMenu(new QMenu(this)) {
    openByButton(this, languageMenu, Qt::AlignRight);
    connect(&locales(), &ObservableListBase::listChanged, this, &LanguageDropDownList::getLocales);
    connect(&Resource::i(), &Resource::textsChanged, this, &LanguageDropDownList::getLocales);
    getLocales();
}

void LanguageDropDownList::getLocales() {
    setTip(palvant::text("controlpanel", "btnLanguage"));
    languageMenu->clear();
    const QString chosen = FlexLocalizer::instance().selectedLocale()->idName;
    for (const LocalePointer &locale : locales()) {
        QAction *entry = languageMenu->addAction(plainLabel(locale->label));
        entry->setCheckable(true);
        const auto show = [entry, isChosen = locale->idName() == chosen] { entry->setChecked(isChosen); };
        show();
        connect(entry, &QAction::triggered, this, [show, locale] {
            show(); // the click has ticked the entry, but the server may refuse the language
            PVAPI::personalDataSetLocale(locale, PlayerType::isWeb());
        });
    }
}

} // namespace palvant::desktop
