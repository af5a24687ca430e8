#include "mobile/conference/MobileVolumeButton.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/texts/Resource.h"
#include "mobile/conference/VolumePopUp.h"

namespace palvant::mobile {

MobileVolumeButton::MobileVolumeButton(QWidget *parent) : SimpleToggleButton("blueButton", {}, parent) {
    setPicture("mic_gain");
    nameIt();
    connect(&Resource::i(), &Resource::textsChanged, this, &MobileVolumeButton::nameIt);
    connect(this, &QAbstractButton::clicked, this, &MobileVolumeButton::openPopUp);
}

void MobileVolumeButton::nameIt() {
    setAccessibleName(palvant::text("mobile", "volume"));
}

void MobileVolumeButton::openPopUp() {
    auto *popup = new VolumePopUp(TranslationSettingsManager::instance().micGain);
    connect(popup, &PopUp::closed, this, [this](bool commit, const QVariant &volume) {
        setSelected(false);
        if (commit)
            TranslationSettingsManager::instance().micGain = volume.toInt();
    });
    popup->open(this, true);
}

} // namespace palvant::mobile
