#pragma once

#include "lib/records/BaseProxyObject.h"

namespace palvant::permissions {

// What the participant may do: each right by its name. A right that the server never sent has no value, which
// counts as false. Every write is announced, also one that changes nothing.
class Permissions final : public BaseProxyObject {
public:
    static Permissions &instance() {
        static Permissions all;
        return all;
    }
    static Permissions &i() { return instance(); }

    QVariant permission(const QString &name) const { return getPropertyByName(name); }

private:
    Permissions() = default;
};

} // namespace palvant::permissions
