#pragma once

#include "lib/clock/Clock.h"
#include "platform/media/Microphone.h"

#include <QWidget>

namespace palvant {
class Label;
class ProgressBar;
namespace media {
class LoopBack;
}
} // namespace palvant

namespace palvant::desktop {

// Lets participants hear themselves as the room would hear them, and shows how loud they are.
class MicrophoneTest final : public QWidget {
    Q_OBJECT

public:
    MicrophoneTest();
    ~MicrophoneTest() override;

    void start(const QString &microphoneName, int gain);
    void setGain(int gain);
    void stop();

signals:
    void failed(); // the test has stopped, and shows the reason

private:
    void fail();

    media::Microphone m_microphone;
    std::unique_ptr<media::LoopBack> m_loopBack; // null unless the test is running
    Timer m_meter{100};
    ProgressBar *const activityIndicator;
    Label *const m_fault;
};

} // namespace palvant::desktop
