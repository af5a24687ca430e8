#pragma once

#include "modules/conference/OwnBroadcast.h"
#include "platform/widgets/Button.h"

namespace palvant::conference {
class ConferenceModel;
}

namespace palvant::mobile {

// A button that switches one of the participant's devices on and off. It is lit as soon as the participant
// has asked for the device, even if the device isn't on yet.
class DeviceButton : public SimpleToggleButton {
    Q_OBJECT

protected:
    using Own = conference::OwnBroadcast;

    explicit DeviceButton(Own::Device device, QWidget *parent);

private:
    void nameIt();
    void showState();
    void tapped();
    void permissionAnswered(const QString &answer);

    const Own::Device m_device;
    conference::ConferenceModel &m_model;
    Own &m_broadcast;
    bool m_isAllowed = false;
};

} // namespace palvant::mobile
