#pragma once

#include "lib/log/LogUtil.h"

#include <deque>

namespace palvant {

// The latest lines, for a participant who copies them to the clipboard. The list belongs to whoever gives it.
class ArrayCollectionLogTarget final : public LogTarget {
public:
    explicit ArrayCollectionLogTarget(QStringList &lines) : m_lines(lines) {}
    void write(const LogLine &line) override;

private:
    QStringList &m_lines;
};

// For the log panel and the upload of the log, the last 20,000 lines. They last for hours and hardly anybody
// reads them, so all but the latest are packed.
class LogPanelTarget final : public QObject, public LogTarget {
    Q_OBJECT

public:
    // The one that was made first; none on a phone.
    static const LogPanelTarget *instance();

    LogPanelTarget();
    ~LogPanelTarget() override;

    qsizetype count() const;
    // As many as there are from that one on; with a count no more than these.
    QStringList lines(qsizetype first = 0, qsizetype count = -1) const;
    static QString levelOf(const QString &line) { return line.section(' ', 2, 2); }
    // Each line and the separator after it; with a count the last ones only.
    QString getLogString(const QString &separator = "\n", int count = -1) const;

    void write(const LogLine &line) override;
    void clear();

signals:
    void added(const QString &line);

private:
    struct Pack {
        QByteArray bytes;
        qsizetype lines;
    };
    void pack();

    std::deque<Pack> m_packs;
    qsizetype m_packed = 0;    // lines in the packs
    qsizetype m_forgotten = 0; // the first of these, which are no longer kept
    QStringList m_latest;
    qsizetype m_length = 0; // characters in m_latest
};

} // namespace palvant
