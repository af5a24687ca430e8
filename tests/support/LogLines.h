#pragma once

#include "lib/log/LogUtil.h"

namespace palvant::test {

// Collects the lines that are logged while this object exists.
class LogLines final : public LogTarget {
public:
    QStringList lines;
    void write(const LogLine &line) override { lines += line.message; }
};

} // namespace palvant::test
