#pragma once

#include <functional>

namespace palvant {

// Makes sure that the desktop client may use the devices before it broadcasts. The first time it asks for
// them. After a refusal it says where they can be allowed.
class MediaSettingsChecker {
public:
    // Calls the function as soon as the devices may be used. After a refusal it isn't called.
    static void checkStatus(const std::function<void()> &allowed);
};

} // namespace palvant
