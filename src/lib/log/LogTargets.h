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

// For the log panel and the upload of the log, the last 20,000 lines.
class LogPanelTarget final : public QObject, public LogTarget {
    Q_OBJECT

public:
    // The one that was made first; none on a phone.
    static const LogPanelTarget *instance();

    LogPanelTarget();
    ~LogPanelTarget() override;

    const QStringList &lines() const { return m_lines; }
    static QString levelOf(const QString &line) { return line.section(' ', 2, 2); }
    // Each line and the separator after it; with a count the last ones only.
    QString getLogString(const QString &separator = "\n", int count = -1) const;

    void write(const LogLine &line) override;

signals:
    void added(const QString &line);

private:
    QStringList m_lines;
};

} // namespace palvant
