#pragma once

#include "lib/utils/LocalConnectionConnector.h"
#include "modules/conference/ConferenceModel.h"

namespace palvant {
class AlertEX;
}

namespace palvant::conference {

class OwnBroadcast;

// Prevents that the broadcast and the wizard that checks the camera and the microphone use these devices at
// the same time. If both want the devices, the wizard releases them, and the participant decides whether the
// broadcast or the wizard goes on.
class WizardChannel final : public QObject {
    Q_OBJECT

public:
    WizardChannel(OwnBroadcast &broadcast, ConferenceModel &model);

private:
    void wizardDetected();
    void stopBroadcast();
    bool isBroadcasting() const { return m_model.askedVideo || m_model.askedAudio; }

    OwnBroadcast &m_broadcast;
    ConferenceModel &m_model;
    LocalConnectionConnector m_connector;
    QPointer<AlertEX> m_question;
};

} // namespace palvant::conference
