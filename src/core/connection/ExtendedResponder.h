#pragma once

#include <QVariant>

#include <functional>

namespace palvant {

// What runs with the answer of a call: `result` with the answer (the absent value when the command failed on
// the server), `status` with the error information when the call itself failed. With neither, no answer is
// wanted.
struct ExtendedResponder {
    using Function = std::function<void(const QVariant &)>;

    Function result{};
    Function status{};

    bool isNone() const { return !result && !status; }
};

} // namespace palvant
