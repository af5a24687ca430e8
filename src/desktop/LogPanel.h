#pragma once

#include "desktop/PopupGroupExtended.h"

class QPlainTextEdit;
class QSpinBox;
class QStackedWidget;

namespace palvant {
class LogPanelTarget;
class TabBarExtended;
} // namespace palvant

namespace palvant::desktop {

// The log, for support and testing: all lines, page by page, and those of faults and of details by
// themselves. A double click fills the window with it.
class LogPanel final : public PopupGroupExtended {
    Q_OBJECT

public:
    static constexpr int MAX_NOTES = 61;  // a page begins with each line that this divides
    static constexpr int LAST_NOTES = 40; // shown at first

    explicit LogPanel(LogPanelTarget &log);

    void open(QWidget *owner = nullptr, bool modal = false) override;
    void close(bool commit = false, const QVariant &data = {}) override;
    void bringToFront() { raise(); }
    void updatePopUpPosition() override;

protected:
    void mouseDoubleClickEvent(QMouseEvent *event) override;

private:
    QPlainTextEdit *addPage(const QString &label);
    QWidget *makeControls();
    void lineAdded(const QString &line);
    void writeByLevel(const QString &line);
    void countLines();
    void showPackage();
    void save();

    LogPanelTarget &m_log;
    qsizetype m_lastLine = 0; // its number; the log no longer grows when it is full
    TabBarExtended *const m_tabs;
    QStackedWidget *const m_logNavigator;
    QPlainTextEdit *const m_allLogs, *const m_errorLogs, *const m_debugLogs;
    Label *const m_packages, *const m_logs;
    QSpinBox *const m_logStep;
};

} // namespace palvant::desktop
