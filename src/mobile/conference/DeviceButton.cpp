#include "mobile/conference/DeviceButton.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/permissions/AccessRules.h"

namespace palvant::mobile {

using conference::ConferenceModule;
using permissions::PermissionVO;
using Manager = TranslationSettingsManager;

DeviceButton::DeviceButton(Own::Device device, QWidget *parent)
    : SimpleToggleButton("blueButton", {}, parent), m_device(device),
      m_model(*ConferenceModule::getInstance().model()),
      m_broadcast(ConferenceModule::getInstance().controller()->broadcast) {
    nameIt();
    connect(&Resource::i(), &Resource::textsChanged, this, &DeviceButton::nameIt);
    connect(&m_model, &Record::fieldChanged, this, &DeviceButton::showState);
    connect(this, &QAbstractButton::clicked, this, &DeviceButton::tapped);
    permissions::follow(this,
                        {device == Own::Camera ? PermissionVO::CONFERENCE_CAMERA_PUBLISH
                                               : PermissionVO::CONFERENCE_MICROPHONE_PUBLISH},
                        [this](bool isAllowed) {
                            m_isAllowed = isAllowed;
                            showState();
                        });
}

void DeviceButton::nameIt() {
    setAccessibleName(palvant::text("mobile", m_device == Own::Camera ? "camera" : "microphone"));
}

void DeviceButton::showState() {
    const bool isCamera = m_device == Own::Camera;
    const bool isOnAir = isCamera ? m_model.isSeen() : m_model.isHeard();
    const bool isAsked = m_broadcast.isAsked(m_device);
    setSelected(isAsked);
    setPicture(QString(isCamera ? "cam" : "mic") + (isOnAir ? "" : "_off"));
    setEnabled(isAsked || m_isAllowed);
}

// --- The tap

void DeviceButton::tapped() {
    if (m_broadcast.isAsked(m_device))
        m_broadcast.change(m_device, Own::Off);
    else
        m_broadcast.ask(m_device, [button = QPointer(this)](const QString &answer) {
            if (button)
                button->permissionAnswered(answer);
        });
    showState(); // the tap has switched the button over already
}

void DeviceButton::permissionAnswered(const QString &answer) {
    const auto say = [](const QString &message) {
        AlertEX::show({.message = message, .title = palvant::text("alerts", "labelAttention")});
    };
    const bool isCamera = m_device == Own::Camera;
    if (answer == Manager::DENIED)
        say(palvant::text("mobile", isCamera ? "messMobileCamDenied" : "messMobileMicDenied"));
    else if (answer != Manager::GRANTED || !m_isAllowed)
        return;
    else if (Manager::showAlert(!isCamera))
        say(palvant::text("mobile", isCamera ? "messMobileCamMiss" : "messMobileMicMiss"));
    else
        m_broadcast.change(m_device, Own::On);
}

} // namespace palvant::mobile
