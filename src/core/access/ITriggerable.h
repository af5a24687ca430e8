#pragma once

namespace palvant {

// A view that can be switched as a whole, and reacts to that itself.
class ITriggerable {
public:
    virtual ~ITriggerable() = default;

    virtual void trigger(bool access) = 0;

    // Bound to a rule. The access service's own.
    bool installed = false;
};

} // namespace palvant
