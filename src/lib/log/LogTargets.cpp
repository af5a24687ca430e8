#include "lib/log/LogTargets.h"

namespace palvant {

void ArrayCollectionLogTarget::write(const LogLine &line) {
    // So the list holds 101 lines at the most.
    if (m_lines.size() > 100)
        m_lines.removeFirst();
    m_lines += line.text();
    debugOutput(m_lines.last());
}

} // namespace palvant
