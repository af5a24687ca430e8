#pragma once

#include "modules/userslist/model/UserVO.h"

namespace palvant::userslist {

// The style name of the picture for a device ("mic", "cam" or "desk"). Empty for a participant who may not
// use the device.
inline QString deviceStyle(const QString &device, const QString &status) {
    return status == UserVO::ON || status == UserVO::OFF ? device + '_' + status + "Ico" : QString();
}

inline QString emotionStyle(const QString &emotion) {
    return emotion == UserVO::AGREE      ? "agreeIco"
           : emotion == UserVO::DISAGREE ? "disagreeIco"
           : emotion == UserVO::SAD      ? "sadIco"
                                         : "";
}

} // namespace palvant::userslist
