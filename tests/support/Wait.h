#pragma once

#include "support/Patience.h"

#include <QtTest>

namespace palvant::test {

// Runs the event loop until the condition holds. Returns whether it does.
template<class Condition>
bool waitFor(Condition condition) {
    for (const QDeadlineTimer end(patience); !condition(); QTest::qWait(10)) {
        if (end.hasExpired()) {
            losePatience();
            return false;
        }
    }
    return true;
}

} // namespace palvant::test

// QTRY_VERIFY, QTRY_COMPARE and the like also wait in this way. By themselves, they give up after five
// seconds.
#undef QTRY_IMPL
#define QTRY_IMPL(expression, timeout)                                                                       \
    (void)palvant::test::waitFor([&] { return QTest::currentTestFailed() || (expression); });

// What was true for a moment counts. Qt Test would ask once more, and find that the moment has passed.
#undef QTRY_VERIFY
#define QTRY_VERIFY(expression)                                                                              \
    do {                                                                                                     \
        bool wasTrue = false;                                                                                \
        (void)palvant::test::waitFor(                                                                        \
            [&] { return (wasTrue = bool(expression)) || QTest::currentTestFailed(); });                     \
        if (!QTest::qVerify(wasTrue, #expression, "", __FILE__, __LINE__))                                   \
            return;                                                                                          \
    } while (false)
