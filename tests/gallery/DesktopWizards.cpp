#include "desktop/wizards/FastStartModule.h"
#include "desktop/wizards/WizardsView.h"
#include "desktop/wizards/miccam/MicCamSettingsModule.h"
#include "desktop/wizards/room/RoomSettingsModule.h"
#include "gallery/Window.h"
#include "lib/texts/Resource.h"
#include "platform/media/Devices.h"

#include <QTest>

using namespace palvant;
using namespace palvant::desktop;
using gallery::press;
using gallery::Window;

namespace {

void addLayout(Window &window, const char *name, const QList<QRectF> &places) {
    const auto layout = std::make_shared<controlpanel::LayoutVO>();
    layout->id = layout->name = name;
    layout->isSystem = true;
    const auto views = std::make_shared<controlpanel::ViewSettingsList>();
    for (const QRectF &place : places) {
        const auto view = std::make_shared<controlpanel::ModuleViewSettingsVO>();
        view->uid = QString::number(views->size());
        view->xPercent = place.x();
        view->yPercent = place.y();
        view->widthPercent = place.width();
        view->heightPercent = place.height();
        views->append(view);
    }
    layout->viewSettings = views;
    window.modules.controlPanel.model()->layouts.append(layout);
}

// Makes one picture for each step.
template<class ItsWizard>
bool drawSteps(const char *name, int count) {
    for (int step = 0; step < count; ++step) {
        const auto make = [step](const gallery::Scene &scene) {
            media::Devices::instance().use(media::Devices::Kind::Test);
            auto *window = new Window(scene);
            addLayout(*window, "layoutStandard", {{0, 0, 30, 40}, {0, 40, 30, 60}, {30, 0, 70, 100}});
            addLayout(*window, "Lecture", {{0, 0, 80, 100}, {80, 0, 20, 100}});
            addLayout(*window, "Discussion", {{0, 0, 100, 70}, {0, 70, 50, 30}, {50, 70, 50, 30}});
            auto *wizard = window->open(new ItsWizard);
            press(wizard, text("wizards", "noHeadset"));
            for (int i = 0; i < step; ++i)
                press(wizard, text("wizards", "btnNext"));
            if (step == 6 || step == 7) // time for sound from the microphone and a picture from the camera
                QTest::qWait(300);
            return window;
        };
        gallery::pictures()[name + QString::number(step + 1)] = {make, theme::Density::Mouse};
    }
    return true;
}

[[maybe_unused]] const bool areDrawn = drawSteps<MicCamSettingsModule>("desktopWizardDevices", 9) &&
                                       drawSteps<RoomSettingsModule>("desktopWizardRoom", 4) &&
                                       drawSteps<FastStartModule>("desktopWizardTour", 4);

} // namespace

DESKTOP_PICTURE(desktopWizards) {
    auto *window = new Window(scene);
    window->open(new WizardsView);
    return window;
}

DESKTOP_PICTURE(desktopWizardDevicesMissing) {
    media::Devices::instance().use(media::Devices::Kind::None);
    auto *window = new Window(scene);
    auto *wizard = window->open(new MicCamSettingsModule);
    press(wizard, text("wizards", "headset"));
    for (int i = 0; i < 2; ++i)
        press(wizard, text("wizards", "btnNext"));
    return window;
}
