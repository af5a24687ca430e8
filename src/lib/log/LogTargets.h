#pragma once

#include "lib/log/LogUtil.h"

namespace palvant {

// The latest lines, for a participant who copies them to the clipboard. The list belongs to whoever gives it.
class ArrayCollectionLogTarget final : public LogTarget {
public:
    explicit ArrayCollectionLogTarget(QStringList &lines) : m_lines(lines) {}
    void write(const LogLine &line) override;

private:
    QStringList &m_lines;
};

// Every line, for the log panel and the upload of the log.
class LogPanelTarget final : public LogTarget {
public:
    explicit LogPanelTarget(QStringList &lines) : m_lines(lines) {}
    void write(const LogLine &line) override { m_lines += line.text(); }

private:
    QStringList &m_lines;
};

} // namespace palvant
