#include "platform/media/LoopBack.h"

#include "platform/media/Microphone.h"
#include "platform/media/Output.h"

namespace palvant::media {

LoopBack::LoopBack(Microphone *microphone) : Playback(nullptr), m_use(microphone->open()) {
    connect(microphone, &Microphone::spoken, this,
            [this](const QByteArray &message, double time) { m_output->addSound(message, time); });
}

} // namespace palvant::media
