#pragma once

#include <QVariant>

#include <functional>

namespace palvant {

// The functions that get the answer to a call. `result` gets the server's answer, which is an invalid value
// if the command failed on the server. `status` gets the error if the call itself failed. If both are empty,
// the answer is only logged.
struct ExtendedResponder {
    using Function = std::function<void(const QVariant &)>;

    Function result{};
    Function status{};

    bool isNone() const { return !result && !status; }
};

} // namespace palvant
