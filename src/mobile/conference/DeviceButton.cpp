#include "mobile/conference/DeviceButton.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/permissions/model/PermissionVO.h"
#include "modules/permissions/model/Permissions.h"
#include "platform/widgets/CommitPass.h"

namespace palvant::mobile {

using conference::ConferenceModule;
using permissions::Permissions;
using permissions::PermissionVO;
using Manager = TranslationSettingsManager;

DeviceButton::DeviceButton(Own::Device device, QWidget *parent)
    : SimpleToggleButton("blueButton", {}, parent), m_device(device),
      m_model(*ConferenceModule::getInstance().model()) {
    nameIt();
    showState();
    connect(&Resource::i(), &Resource::textsChanged, this, &DeviceButton::nameIt);
    connect(&m_model, &Record::fieldChanged, this, &DeviceButton::showState);
    connect(this, &QAbstractButton::clicked, this, &DeviceButton::tapped);
    whenCreated(this, [this] { followRight(); });
}

void DeviceButton::nameIt() {
    setAccessibleName(palvant::text("mobile", m_device == Own::Camera ? "camera" : "microphone"));
}

bool DeviceButton::isAsked() const {
    return m_device == Own::Camera ? m_model.askedVideo : m_model.askedAudio;
}

void DeviceButton::showState() {
    const bool isCamera = m_device == Own::Camera;
    const bool isOnAir = isCamera ? m_model.isSeen() : m_model.isHeard();
    setSelected(isAsked());
    setPicture(QString(isCamera ? "cam" : "mic") + (isOnAir ? "" : "_off"));
    setEnabled(isAsked() || hasRight());
}

// --- The tap

void DeviceButton::tapped() {
    if (isAsked())
        stop();
    else
        ConferenceModule::getInstance().controller()->broadcast.ask(
            m_device, [button = QPointer(this)](const QString &answer) {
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
    else if (answer != Manager::GRANTED || !hasRight())
        return;
    else if (Manager::showAlert(!isCamera))
        say(palvant::text("mobile", isCamera ? "messMobileCamMiss" : "messMobileMicMiss"));
    else if (isCamera)
        PVAPI::startOwnVideoStream();
    else
        PVAPI::startOwnAudioStream();
}

void DeviceButton::stop() {
    if (m_device == Own::Camera)
        PVAPI::stopOwnVideoStream();
    else
        PVAPI::stopOwnAudioStream();
}

// --- The right

static QString rightOf(conference::OwnBroadcast::Device device) {
    return device == conference::OwnBroadcast::Camera ? PermissionVO::CONFERENCE_CAMERA_PUBLISH
                                                      : PermissionVO::CONFERENCE_MICROPHONE_PUBLISH;
}

bool DeviceButton::hasRight() const {
    return Permissions::i().permission(rightOf(m_device)).toBool();
}

// If a host takes the right away, the broadcast ends.
void DeviceButton::followRight() {
    const auto follow = [this] {
        if (!hasRight())
            stop();
        showState();
    };
    connect(&Permissions::i(), &BaseProxyObject::propertyChanged, this, [this, follow](const QString &name) {
        if (name == rightOf(m_device))
            follow();
    });
    follow();
}

} // namespace palvant::mobile
