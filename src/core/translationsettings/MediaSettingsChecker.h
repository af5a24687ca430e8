#pragma once

#include <functional>

namespace palvant {

// Sees to it that the web client may use the devices before it broadcasts: asks for them the first time, and
// from then on says where to allow it.
class MediaSettingsChecker {
public:
    // The function runs once access is given, and never when it is not.
    static void checkStatus(const std::function<void()> &allowed);
};

} // namespace palvant
