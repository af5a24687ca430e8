#pragma once

#include <optional>

namespace palvant {

// Which first data a module asks for differs by the kind of client: its controller's getData switches on
// this.
enum class NameSpace { web, mobile, online_replay, offline_replay, server_record };

class NameSpaceFactory {
public:
    // Decided when it is first asked for.
    static NameSpace getNameSpace();
    static void forget() { s_chosen.reset(); }

private:
    static inline std::optional<NameSpace> s_chosen;
};

} // namespace palvant
