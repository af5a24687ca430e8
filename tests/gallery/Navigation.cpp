#include "gallery/Gallery.h"
#include "lib/texts/Resource.h"
#include "mobile/SettingsButtonGroup.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/phone/Navigator.h"

using namespace palvant;

PICTURE(viewMenu) {
    auto *navigator = new Navigator;
    new PopUpLayer(navigator);
    navigator->resize(scene.size);
    auto *view = new View;
    view->setWindowTitle(text("mobile", "authorizationTitle"));
    auto *save = new Button("greenButton", text("mobile", "save"));
    view->setActionBar({save, new mobile::SettingsButtonGroup});
    for (const char *name : {"settings", "exit"})
        view->addAction(text("mobile", name))->setData(name);
    navigator->pushView(view);
    navigator->setViewMenuOpen(true);
    return navigator;
}
