#pragma once

#include "lib/log/LogUtil.h"

#include <deque>

namespace palvant {

// Keeps the latest lines in a list, which a participant can copy to the clipboard. The caller owns the list.
class ArrayCollectionLogTarget final : public LogTarget {
public:
    explicit ArrayCollectionLogTarget(QStringList &lines) : m_lines(lines) {}
    void write(const LogLine &line) override;

private:
    QStringList &m_lines;
};

// Keeps the last 20,000 lines for the log panel and for the upload of the log. Hardly anybody reads them, so
// all but the latest lines are compressed.
class LogPanelTarget final : public QObject, public LogTarget {
    Q_OBJECT

public:
    // The first object that was made. On a phone there is none: a null pointer.
    static const LogPanelTarget *instance();

    LogPanelTarget();
    ~LogPanelTarget() override;

    qsizetype count() const;
    // The lines from `first` on: all of them, or at most `count`.
    QStringList lines(qsizetype first = 0, qsizetype count = -1) const;
    static QString levelOf(const QString &line) { return line.section(' ', 2, 2); }
    // All lines, or the last `count` of them, each followed by the separator.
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
    qsizetype m_forgotten = 0; // how many lines of the first pack don't count any more
    QStringList m_latest;
    qsizetype m_length = 0; // characters in m_latest
};

} // namespace palvant
