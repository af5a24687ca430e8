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

// The log, for support and testing. The first tab shows all lines in pages, the others only the errors and
// only the debug lines. After a double click, the panel fills the window.
class LogPanel final : public PopupGroupExtended {
    Q_OBJECT

public:
    static constexpr int MAX_NOTES = 61;  // lines on a page: line 61 begins the second page, 122 the third
    static constexpr int LAST_NOTES = 40; // so many lines are shown when the panel opens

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
    qsizetype m_lastLine = 0; // goes on counting when the log is full and drops its oldest lines
    TabBarExtended *const m_tabs;
    QStackedWidget *const m_logNavigator;
    QPlainTextEdit *const m_allLogs, *const m_errorLogs, *const m_debugLogs;
    Label *const m_packages, *const m_logs;
    QSpinBox *const m_logStep;
};

} // namespace palvant::desktop
