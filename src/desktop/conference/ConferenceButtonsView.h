#pragma once

#include <QWidget>

namespace palvant::desktop {

// The participant's own camera and microphone, each for those who may use it.
class ConferenceButtonsView final : public QWidget {
    Q_OBJECT

public:
    ConferenceButtonsView();
};

// Whether the computer has a microphone, or a camera. The participant is told where it has none.
bool findDevice(bool isMicrophone);

} // namespace palvant::desktop
