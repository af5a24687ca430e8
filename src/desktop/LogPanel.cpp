#include "desktop/LogPanel.h"

#include "desktop/ErrorIndicator.h"
#include "desktop/SaveDialog.h"
#include "lib/log/LogTargets.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/TabBarExtended.h"

#include <QPlainTextEdit>
#include <QSaveFile>
#include <QSpinBox>

namespace palvant::desktop {

namespace {

constexpr QSize usual{500, 400};
constexpr QSize smallest{430, 200};
constexpr int stepWidth = 200;
constexpr int mostBlocks = 60'000; // three for each line that the log keeps

// These stay as they are when the panel closes and opens again.
bool fullScreen = false;
QRect positionRect;

// Adds a line of the log: the date, the level and the logger's name in bold, and the message below them.
void write(QPlainTextEdit *page, const QString &line) {
    QTextCursor cursor(page->document());
    cursor.movePosition(QTextCursor::End);
    QTextCharFormat bold;
    bold.setFontWeight(QFont::Bold);
    const auto part = [&](const QString &text, const QColor &color) {
        bold.setForeground(color);
        cursor.insertText(text + ' ', bold);
    };
    const QString level = LogPanelTarget::levelOf(line);
    if (!page->document()->isEmpty())
        cursor.insertBlock();
    part(line.section(' ', 0, 1), theme::textMuted);
    part(level, level == "[ERROR]" ? theme::danger : theme::accent);
    part(line.section(' ', 3, 3), theme::text);
    cursor.insertBlock();
    cursor.insertText(line.section(' ', 4) + '\n', QTextCharFormat());
    if (!page->textCursor().hasSelection())
        page->moveCursor(QTextCursor::End);
}

} // namespace

LogPanel::LogPanel(LogPanelTarget &log)
    : m_log(log), m_tabs(new TabBarExtended({})), m_logNavigator(new QStackedWidget),
      m_allLogs(addPage("logAll")), m_errorLogs(addPage("logErrors")), m_debugLogs(addPage("logDebug")),
      m_packages(new Label("muted")), m_logs(new Label("muted")), m_logStep(new QSpinBox) {
    setMinimumSize(smallest);
    resize(usual);
    m_tabs->setClosePolicy(TabBarExtended::CLOSE_NEVER);
    m_tabs->setSelectedIndex(0);
    QWidget *controls = makeControls();
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(m_tabs);
    column->addWidget(m_logNavigator, 1);
    column->addWidget(controls);
    setContent(content);
    setResizable();

    connect(m_tabs, &TabBarExtended::changed, this, [this, controls](int page) {
        m_logNavigator->setCurrentIndex(page);
        controls->setEnabled(page == 0);
    });
    connect(&log, &LogPanelTarget::added, this, &LogPanel::lineAdded);
    inEachLanguage(this, [this] {
        setWindowTitle(text("desktop", "log"));
        m_tabs->setAccessibleName(windowTitle());
        m_logStep->setAccessibleName(text("desktop", "logPage"));
        countLines();
    });
}

QPlainTextEdit *LogPanel::addPage(const QString &label) {
    auto *page = new QPlainTextEdit;
    page->setReadOnly(true);
    page->setMaximumBlockCount(mostBlocks);
    inEachLanguage(page, [page, label, tab = m_tabs->addTab({})] {
        page->setAccessibleName(text("desktop", label));
        tab->setLabel(page->accessibleName());
    });
    m_logNavigator->addWidget(page);
    return page;
}

QWidget *LogPanel::makeControls() {
    auto *controls = new QWidget;
    auto *rows = new QGridLayout(controls);
    rows->setContentsMargins(0, 0, 0, 0);
    const auto addButton = [&](QHBoxLayout *row, const QString &key, auto pressed) {
        auto *button = new Button("greyButton");
        inEachLanguage(button, [button, key] { button->setText(text("desktop", key)); });
        connect(button, &QAbstractButton::clicked, this, pressed);
        row->addWidget(button);
    };
    m_logStep->setMinimumWidth(dp(stepWidth));
    auto *pages = new QHBoxLayout;
    pages->addWidget(m_logs);
    pages->addWidget(m_packages);
    pages->addStretch();
    pages->addWidget(m_logStep);
    addButton(pages, "logShowPage", [this] { showPackage(); });
    auto *whole = new QHBoxLayout;
    addButton(whole, "logWatch", [this] { ErrorIndicator::show(m_log); });
    whole->addStretch();
    addButton(whole, "logClear", [this] { m_allLogs->clear(); });
    addButton(whole, "logSave", [this] { save(); });
    rows->addLayout(pages, 0, 0);
    rows->addLayout(whole, 1, 0);
    return controls;
}

void LogPanel::open(QWidget *owner, bool modal) {
    const QStringList lines = m_log.lines();
    for (const QString &line : lines.last(std::min<qsizetype>(lines.size(), LAST_NOTES)))
        write(m_allLogs, line);
    for (const QString &line : lines)
        writeByLevel(line);
    m_lastLine = m_log.count();
    whenCreated(this, [this] {
        for (QPlainTextEdit *page : {m_allLogs, m_errorLogs, m_debugLogs})
            page->ensureCursorVisible();
    });
    PopupGroupExtended::open(owner, modal);
    PVAPI::showBroadcastingInfo();
}

void LogPanel::close(bool commit, const QVariant &data) {
    disconnect(&m_log, nullptr, this, nullptr);
    PVAPI::hideBroadcastingInfo();
    PopupGroupExtended::close(commit, data);
}

void LogPanel::countLines() {
    const int count = int(m_log.count());
    m_logs->setText(text("desktop", "logLines", {QString::number(count)}));
    m_packages->setText(text("desktop", "logPages", {QString::number(count / MAX_NOTES + 1)}));
    m_logStep->setRange(1, count / MAX_NOTES + 1);
}

void LogPanel::lineAdded(const QString &line) {
    if (++m_lastLine % MAX_NOTES == 0)
        m_allLogs->clear();
    write(m_allLogs, line);
    writeByLevel(line);
    countLines();
}

void LogPanel::writeByLevel(const QString &line) {
    const QString level = LogPanelTarget::levelOf(line);
    if (level == "[ERROR]")
        write(m_errorLogs, line);
    else if (level == "[DEBUG]")
        write(m_debugLogs, line);
}

// Lines are counted from 1, so the first page has one line less than the others.
void LogPanel::showPackage() {
    const int page = m_logStep->value() - 1;
    const int first = std::max(0, page * MAX_NOTES - 1);
    m_allLogs->clear();
    for (const QString &line : m_log.lines(first, (page + 1) * MAX_NOTES - 1 - first))
        write(m_allLogs, line);
}

void LogPanel::save() {
    saveAs(this, text("desktop", "logSave"), "log.txt", [&log = m_log](const QString &name) {
        QSaveFile file(name);
        const QByteArray lines = log.getLogString("\n\n").toUtf8();
        if (!file.open(QIODevice::WriteOnly) || file.write(lines) != lines.size() || !file.flush() ||
            !file.commit())
            AlertEX::show(
                {.message = file.errorString().toHtmlEscaped(), .title = text("alerts", "titleError")});
    });
}

// --- The size of the panel

void LogPanel::updatePopUpPosition() {
    if (fullScreen)
        setGeometry(layer()->area());
    else
        PopupGroupExtended::updatePopUpPosition();
}

void LogPanel::mouseDoubleClickEvent(QMouseEvent *) {
    fullScreen = !fullScreen;
    if (fullScreen)
        positionRect = geometry();
    else
        setGeometry(positionRect);
    updatePopUpPosition();
}

} // namespace palvant::desktop
