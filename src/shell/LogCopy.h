#pragma once

#include <QWidget>

namespace palvant::shell {

// Copies the log to the clipboard after seven quick taps on the window. A red frame flashes then.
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
    int m_totalTaps = 0; // without the first one
};

} // namespace palvant::shell
