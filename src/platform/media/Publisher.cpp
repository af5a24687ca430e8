#include "platform/media/Publisher.h"

#include "platform/media/Camera.h"
#include "platform/media/Microphone.h"
#include "platform/rtmp/Stream.h"

namespace palvant::media {

Publisher::Publisher(rtmp::Stream *stream, QObject *parent) : QObject(parent), m_stream(stream) {}

Publisher::~Publisher() = default;

void Publisher::setCamera(Camera *camera) {
    m_camera = camera;
}

void Publisher::setMicrophone(Microphone *microphone) {
    m_microphone = microphone;
}

} // namespace palvant::media
