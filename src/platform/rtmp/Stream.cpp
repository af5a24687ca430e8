#include "platform/rtmp/Stream.h"

namespace palvant::rtmp {

Stream::~Stream() = default;

} // namespace palvant::rtmp
