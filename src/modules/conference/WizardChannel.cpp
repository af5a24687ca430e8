#include "modules/conference/WizardChannel.h"

#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/OwnBroadcast.h"

namespace palvant::conference {

using Own = OwnBroadcast;

WizardChannel::WizardChannel(OwnBroadcast &broadcast, ConferenceModel &model)
    : m_broadcast(broadcast), m_model(model),
      m_connector("_zelvora_wizard", "_zelvora_main",
                  {{"wizardDetected", [this](const QVariantList &) { wizardDetected(); }}}) {
    // A host can start the broadcast while the wizard is open, and can end it before the participant has
    // answered the question.
    connect(&model, &Record::fieldChanged, this, [this](const QString &field) {
        if (field != m_model.askedVideo.name() && field != m_model.askedAudio.name())
            return;
        if (m_connector.isHeard())
            wizardDetected();
        if (!isBroadcasting() && m_question && m_question->isOpen()) {
            m_question->close();
            m_connector.send("enableWizard");
        }
    });
}

void WizardChannel::wizardDetected() {
    if (!isBroadcasting())
        return;
    m_connector.send("hasBroadcast");
    if (m_question && m_question->isOpen())
        return;
    m_question = AlertEX::show({.message = text("conference", "wizardDetectedMessage"),
                                .title = text("conference", "wizardDetectedTitle"),
                                .buttons = AlertEX::OK | AlertEX::CANCEL,
                                .okLabel = text("conference", "wizardDetectedOk"),
                                .cancelLabel = text("conference", "wizardDetectedCancel"),
                                .okHandler =
                                    [self = QPointer(this)] {
                                        if (self)
                                            self->stopBroadcast();
                                    },
                                .cancelHandler =
                                    [self = QPointer(this)] {
                                        if (self)
                                            self->m_connector.send("disableWizard");
                                    }});
}

void WizardChannel::stopBroadcast() {
    if (m_model.askedVideo)
        m_broadcast.change(Own::Camera, Own::Off);
    if (m_model.askedAudio)
        m_broadcast.change(Own::Microphone, Own::Off);
    m_connector.send("enableWizard");
}

} // namespace palvant::conference
