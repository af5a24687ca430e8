#pragma once

#include "lib/log/LogUtil.h"

namespace palvant::test {

// What is logged while it lives.
class LogLines final : public LogTarget {
public:
    QStringList lines;
    void write(const LogLine &line) override { lines += line.message; }
};

} // namespace palvant::test
