#include "mobile/SettingsButtonGroup.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/phone/Navigator.h"

namespace palvant::mobile {

SettingsButtonGroup::SettingsButtonGroup(QWidget *parent) : Button("borderlessButton", {}, parent) {
    setPicture("actions");
    name();
    connect(&Resource::i(), &Resource::textsChanged, this, &SettingsButtonGroup::name);
    connect(this, &Button::clicked, this, [this] { Navigator::of(this)->setViewMenuOpen(true); });
    whenCreated(this, [this] { follow(); });
}

void SettingsButtonGroup::follow() {
    for (QWidget *around = parentWidget(); around; around = around->parentWidget()) {
        if (auto *view = qobject_cast<View *>(around)) {
            connect(view, &View::softKeyboardActivate, this, &QWidget::hide);
            connect(view, &View::softKeyboardDeactivate, this, &QWidget::show);
            return;
        }
    }
}

void SettingsButtonGroup::name() {
    setAccessibleName(palvant::text("mobile", "menu"));
}

} // namespace palvant::mobile
