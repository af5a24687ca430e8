#include "desktop/wizards/miccam/CheckCamMic.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"

#include <QHBoxLayout>
#include <QPointer>

namespace palvant::desktop {

using Manager = TranslationSettingsManager;

CheckCamMic::CheckCamMic()
    : WizardStep(text("wizards", "titleDevices")), isMic(!Manager::showAlert(true)),
      isCam(!Manager::showAlert(false)), m_camera(addLine(text("controlpanel", "labelCamera"))),
      m_microphone(addLine(text("controlpanel", "labelMicrophone"))) {
    showDevices();
}

CheckCamMic::Line CheckCamMic::addLine(const QString &name) {
    auto *panel = new Panel("camMicGroup");
    auto *row = new QHBoxLayout(panel);
    const Line line{new ImageEX, new Label};
    line.state->setWordWrap(true);
    row->addWidget(line.picture);
    row->addWidget(new Label("strong", name));
    row->addWidget(line.state, 1);
    add(panel);
    return line;
}

void CheckCamMic::begin(bool isForward) {
    showDevices();
    if (isForward)
        ask();
}

void CheckCamMic::ask() {
    const auto answered = [self = QPointer(this), turn = m_turn] {
        if (!self || self->m_turn != turn)
            return false;
        self->showDevices();
        emit self->changed();
        return true;
    };
    const auto askForMicrophone = [isMic = isMic, answered] {
        if (isMic)
            Manager::requestMicrophone([answered](const QString &) { answered(); });
    };
    if (!isCam)
        return askForMicrophone();
    Manager::requestCamera([answered, askForMicrophone](const QString &) {
        if (answered())
            askForMicrophone();
    });
}

// For a refused device, the text says where to allow it.
void CheckCamMic::showDevices() {
    const auto tell = [](const Line &line, const QString &device, bool isThere, bool isAllowed) {
        const bool works = isThere && isAllowed;
        line.picture->setStyleName(device + (works ? "_onIco" : "_offIco"));
        line.state->setStyleName(works ? "" : "errorTip");
        const QString state = works ? "Ready" : isThere ? "Refused" : "Missing";
        line.state->setText(text("wizards", device + state));
    };
    tell(m_camera, "cam", isCam, Manager::isCameraPermissionGranted());
    tell(m_microphone, "mic", isMic, Manager::isMicrophonePermissionGranted());
}

bool CheckCamMic::mayGoOn() const {
    return isMic ? Manager::isMicrophonePermissionGranted() : isCam;
}

} // namespace palvant::desktop
