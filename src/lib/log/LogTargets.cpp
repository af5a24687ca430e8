#include "lib/log/LogTargets.h"

namespace palvant {

void ArrayCollectionLogTarget::write(const LogLine &line) {
    // So the list holds 101 lines at the most.
    if (m_lines.size() > 100)
        m_lines.removeFirst();
    m_lines += line.text();
    debugOutput(m_lines.last());
}

static constexpr int most = 20'000;
static const LogPanelTarget *theOne = nullptr;

const LogPanelTarget *LogPanelTarget::instance() {
    return theOne;
}

LogPanelTarget::LogPanelTarget() {
    if (!theOne)
        theOne = this;
}

LogPanelTarget::~LogPanelTarget() {
    if (theOne == this)
        theOne = nullptr;
}

void LogPanelTarget::write(const LogLine &line) {
    if (m_lines.size() == most)
        m_lines.removeFirst();
    m_lines += line.text();
    emit added(m_lines.last());
}

QString LogPanelTarget::getLogString(const QString &separator, int count) const {
    QString text;
    for (const QString &line : count < 0 ? m_lines : m_lines.last(std::min<qsizetype>(count, m_lines.size())))
        text += line + separator;
    return text;
}

} // namespace palvant
