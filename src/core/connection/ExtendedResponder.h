#pragma once

#include <QPointer>
#include <QVariant>

#include <functional>

namespace palvant {

// What runs with the answer of a call: `result` with the answer (the absent value when the command failed on
// the server), `status` with the error information when the call itself failed. An empty one is none.
class ExtendedResponder {
public:
    using Function = std::function<void(const QVariant &)>;

    ExtendedResponder() = default;
    ExtendedResponder(Function result, Function status = {})
        : m_result(std::move(result)), m_status(std::move(status)) {}
    // Nothing runs once the context is gone.
    ExtendedResponder(const QObject *context, Function result, Function status = {})
        : m_result(whileAlive(context, std::move(result))), m_status(whileAlive(context, std::move(status))) {
    }

    bool isNone() const { return !m_result && !m_status; }
    const Function &result() const { return m_result; }
    const Function &status() const { return m_status; }

private:
    static Function whileAlive(const QObject *context, Function function) {
        if (!function)
            return {};
        return [context = QPointer<const QObject>(context),
                function = std::move(function)](const QVariant &value) {
            if (context)
                function(value);
        };
    }

    Function m_result;
    Function m_status;
};

} // namespace palvant
