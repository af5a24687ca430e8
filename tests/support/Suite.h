#pragma once

#include "support/Wait.h"

#include <functional>
#include <map>

namespace palvant::test {

using Suites = std::map<QString, std::function<int(const QStringList &)>>;

// All suites of this program, by name.
inline Suites &suites() {
    static Suites all;
    return all;
}

template<class Suite>
struct Registration {
    explicit Registration(const char *name) {
        suites()[name] = [](const QStringList &arguments) {
            Suite suite;
            return QTest::qExec(&suite, arguments);
        };
    }
};

} // namespace palvant::test

#define PALVANT_SUITE(Class) static const palvant::test::Registration<Class> registrationOf##Class(#Class);
