#include "desktop/personaldata/PersonalDataView.h"

#include "desktop/personaldata/PersonalDataForm.h"
#include "lib/texts/Resource.h"
#include "modules/personaldata/model/Profile.h"
#include "platform/widgets/Button.h"

namespace palvant::desktop {

PersonalDataView::PersonalDataView(const std::shared_ptr<personaldata::Profile> &profile)
    : PopupGroupExtended(text("personalData", "labelMyProfile")) {
    auto *form = new PersonalDataForm(profile, PersonalDataForm::Window);
    setContent(form);
    setMainButton(form->submit);
    connect(form, &PersonalDataForm::cancelled, this, &PersonalDataView::closeView);
    connect(profile.get(), &Record::fieldChanged, this,
            [this, profile = profile.get()](const QString &field) {
                if (field == profile->verified.name() && profile->verified)
                    closeView();
            });
}

} // namespace palvant::desktop
