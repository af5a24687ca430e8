#pragma once

#include <QWidget>

namespace palvant::shell {

// Puts the log on the clipboard when the window is tapped seven times in a row, and flashes to show it.
class LogCopy final : public QObject {
    Q_OBJECT

public:
    LogCopy(QWidget *window, const QStringList &lines);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void tap();
    void copy() const;

    QWidget *const m_window;
    const QStringList &m_lines;
    double m_lastTap = 0;
    int m_totalTaps = 0; // quick ones after the first
};

} // namespace palvant::shell
