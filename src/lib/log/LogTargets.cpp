#include "lib/log/LogTargets.h"

namespace palvant {

void ArrayCollectionLogTarget::write(const LogLine &line) {
    // The list holds at most 101 lines.
    if (m_lines.size() > 100)
        m_lines.removeFirst();
    m_lines += line.text();
    debugOutput(m_lines.last());
}

static constexpr int mostLines = 20'000;
static constexpr int packLength = 50'000; // in characters: packing them takes about a millisecond
static const LogPanelTarget *firstTarget = nullptr;

const LogPanelTarget *LogPanelTarget::instance() {
    return firstTarget;
}

LogPanelTarget::LogPanelTarget() {
    if (!firstTarget)
        firstTarget = this;
}

LogPanelTarget::~LogPanelTarget() {
    if (firstTarget == this)
        firstTarget = nullptr;
}

void LogPanelTarget::write(const LogLine &line) {
    const QString text = line.text();
    m_latest += text;
    m_length += text.size();
    if (m_length > packLength)
        pack();
    if (count() > mostLines && ++m_forgotten == m_packs.front().lines) {
        m_packed -= std::exchange(m_forgotten, 0);
        m_packs.pop_front();
    }
    emit added(text);
}

void LogPanelTarget::clear() {
    m_packs.clear();
    m_latest.clear();
    m_packed = m_forgotten = m_length = 0;
}

void LogPanelTarget::pack() {
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out << m_latest;
    bytes = qCompress(bytes, 1);
    bytes.squeeze(); // qCompress() has reserved more memory than it used
    m_packs.push_back({bytes, m_latest.size()});
    m_packed += m_latest.size();
    m_latest.clear();
    m_length = 0;
}

qsizetype LogPanelTarget::count() const {
    return m_packed - m_forgotten + m_latest.size();
}

QStringList LogPanelTarget::lines(qsizetype first, qsizetype count) const {
    first += m_forgotten;
    QStringList found;
    for (const Pack &pack : m_packs) {
        if (first < pack.lines) {
            QDataStream in(qUncompress(pack.bytes));
            QStringList lines;
            in >> lines;
            found += lines.sliced(first);
        }
        first = std::max<qsizetype>(first - pack.lines, 0);
        if (count >= 0 && found.size() >= count)
            return found.first(count);
    }
    return found + m_latest.mid(first, count < 0 ? -1 : count - found.size());
}

QString LogPanelTarget::getLogString(const QString &separator, int count) const {
    QString text;
    for (const QString &line : lines(count < 0 ? 0 : std::max<qsizetype>(this->count() - count, 0)))
        text += line + separator;
    return text;
}

} // namespace palvant
