#include "platform/widgets/desktop/TabBarExtended.h"

#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/Words.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/PlainTip.h"
#include "platform/widgets/desktop/ScrollableContainer.h"

namespace palvant {

static constexpr int padding = 20;
static constexpr int widest = 360;
static constexpr int closeSide = 36;
static constexpr int dot = 10;
static constexpr int underline = 4;

// --- One tab

TabExtended::TabExtended(TabBarExtended *bar)
    : m_bar(bar), m_close(new ButtonWithIcon("close", word("closeTab"), this, "smallButton")) {
    setCheckable(true);
    setFocusPolicy(Qt::TabFocus);
    setFont(theme::font());
    m_close->setFocusPolicy(Qt::NoFocus); // by keyboard, Delete closes the tab
    connect(m_close, &QAbstractButton::clicked, this, [this] {
        // Half of the cross looks like an arrow that scrolls the row.
        const QRect seen = m_close->visibleRegion().boundingRect();
        if (!seen.isEmpty() && seen != m_close->rect())
            m_bar->m_strip->reveal(this);
        else
            emit m_bar->closeClicked(m_bar->indexOf(this));
    });
    connect(this, &QAbstractButton::clicked, this, [this] {
        const bool isOther = m_bar->m_selected != this;
        m_bar->select(this);
        if (isOther)
            emit m_bar->changed(m_bar->indexOf(this));
    });
}

void TabExtended::setLabel(const QString &label) {
    setText(shownPart(label, longestLine));
    setAccessibleName(label);
    setToolTip(theme::widthOf(text(), font()) > dp(widest) ? plainTip(label) : QString());
    updateGeometry();
}

void TabExtended::setPicture(const QString &picture) {
    m_picture = picture;
    updateGeometry();
    update();
}

void TabExtended::setCanClose(bool canClose) {
    m_canClose = canClose;
    updateGeometry();
    showClose();
}

void TabExtended::setNewMessage(bool newMessage) {
    if (std::exchange(m_newMessage, newMessage) == newMessage)
        return;
    setAccessibleDescription(newMessage ? word("newMessages") : QString());
    m_bar->m_strip->mark(this, newMessage);
    update();
}

void TabExtended::showClose() {
    const auto policy = m_bar->closePolicy();
    const bool isIt = policy == TabBarExtended::CLOSE_ALWAYS ||
                      (policy == TabBarExtended::CLOSE_SELECTED && isChecked()) ||
                      (policy == TabBarExtended::CLOSE_HOVER && underMouse());
    m_close->setVisible(m_canClose && isIt);
}

QSize TabExtended::sizeHint() const {
    const int picture = m_picture.isEmpty() ? 0 : dp(theme::iconSmall) + dp(theme::gapSmall);
    const bool mayClose = m_canClose && m_bar->closePolicy() != TabBarExtended::CLOSE_NEVER;
    const int label = std::min(theme::widthOf(text(), font()), dp(widest));
    return {2 * dp(padding) + picture + label + (mayClose ? dp(closeSide) : 0), dp(theme::touch)};
}

void TabExtended::resizeEvent(QResizeEvent *) {
    const int side = dp(closeSide);
    m_close->setGeometry(width() - side - dp(theme::gapSmall), (height() - side) / 2, side, side);
}

void TabExtended::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    if (underMouse() && !isChecked())
        paintPanel(painter, rect().adjusted(1, 1, -1, -dp(underline)), theme::over, theme::radiusSmall);
    if (isChecked())
        painter.fillRect(0, height() - dp(underline), width(), dp(underline), theme::accent);

    const QColor color = isChecked() || m_newMessage ? theme::text : theme::textMuted;
    QRect place = rect().adjusted(dp(padding), 0, -dp(padding), 0);
    if (m_close->isVisible())
        place.setRight(m_close->x() - dp(padding) + dp(theme::gapSmall) - 1);
    if (!m_picture.isEmpty()) {
        const int side = dp(theme::iconSmall);
        painter.drawPixmap(place.left(), (height() - side) / 2,
                           picture(m_picture, color, {side, side}, devicePixelRatioF()));
        place.setLeft(place.left() + side + dp(theme::gapSmall));
    }
    painter.setPen(color);
    painter.drawText(place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine,
                     fontMetrics().elidedText(text(), Qt::ElideRight, place.width()));
    if (m_newMessage) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(theme::accent);
        painter.drawEllipse(QRectF(dp(theme::line), (height() - dp(dot)) / 2., dp(dot), dp(dot)));
    }
    QStyleOption option;
    option.initFrom(this);
    if (showsKeyboardFocus(option))
        paintFocus(painter, rect(), theme::radiusSmall);
}

bool TabExtended::event(QEvent *event) {
    if (event->type() == QEvent::LanguageChange)
        m_close->setTip(word("closeTab"));
    return QAbstractButton::event(event);
}

void TabExtended::enterEvent(QEnterEvent *) {
    showClose();
    update();
}

void TabExtended::leaveEvent(QEvent *) {
    showClose();
    update();
}

void TabExtended::mouseReleaseEvent(QMouseEvent *event) {
    const bool mayClose = m_canClose && m_bar->closePolicy() != TabBarExtended::CLOSE_NEVER;
    if (event->button() == Qt::MiddleButton && mayClose && rect().contains(event->position().toPoint()))
        emit m_bar->closeClicked(m_bar->indexOf(this));
    else
        QAbstractButton::mouseReleaseEvent(event);
}

void TabExtended::keyPressEvent(QKeyEvent *event) {
    switch (event->key()) {
    case Qt::Key_Left:
        return m_bar->step(this, -1);
    case Qt::Key_Right:
        return m_bar->step(this, 1);
    case Qt::Key_Delete:
        if (m_canClose && m_bar->closePolicy() != TabBarExtended::CLOSE_NEVER && !event->isAutoRepeat())
            emit m_bar->closeClicked(m_bar->indexOf(this));
        return;
    default:
        QAbstractButton::keyPressEvent(event);
    }
}

// --- The bar

TabBarExtended::TabBarExtended(const QString &name, QWidget *parent)
    : QWidget(parent), m_row(new QWidget), m_strip(new ScrollableContainer(m_row)),
      m_plusButton(new AddButton) {
    setAccessibleName(name);
    const auto rowIn = [](QWidget *box) {
        auto *row = new QHBoxLayout(box);
        row->setContentsMargins(0, 0, 0, 0);
        row->setSpacing(0);
        return row;
    };
    QHBoxLayout *bar = rowIn(this);
    bar->addWidget(m_strip);
    bar->addWidget(m_plusButton); // outside the strip, so that it doesn't scroll
    bar->addStretch();
    QHBoxLayout *tabs = rowIn(m_row);
    tabs->addStretch();
    tabs->addStrut(dp(theme::touch)); // keeps the height when there is no tab
    m_plusButton->hide();
    connect(m_plusButton, &QAbstractButton::clicked, this, &TabBarExtended::plusClicked);
}

TabExtended *TabBarExtended::insertTab(int index, const QString &label) {
    auto *tab = new TabExtended(this);
    tab->setLabel(label);
    m_tabs.insert(index, tab);
    static_cast<QHBoxLayout *>(m_row->layout())->insertWidget(index, tab);
    tab->showClose();
    return tab;
}

void TabBarExtended::removeTab(int index) {
    if (TabExtended *gone = tab(index)) {
        m_tabs.removeAt(index);
        m_strip->mark(gone, false);
        gone->hide();
        m_row->layout()->removeWidget(gone); // or the next tab could come to stand in the wrong place
        gone->deleteLater();                 // the tab may still be handling a click
        if (m_selected == gone)
            m_selected = nullptr;
    }
}

void TabBarExtended::moveTab(int from, int to) {
    m_tabs.move(from, to);
    auto *row = static_cast<QHBoxLayout *>(m_row->layout());
    row->insertWidget(to, m_tabs[to]);
}

int TabBarExtended::selectedIndex() const {
    return indexOf(m_selected);
}

void TabBarExtended::setSelectedIndex(int index) {
    select(tab(index));
}

void TabBarExtended::select(TabExtended *selected) {
    m_selected = selected;
    for (TabExtended *tab : m_tabs) {
        tab->setChecked(tab == selected);
        tab->showClose();
    }
    if (selected) {
        m_row->layout()->activate();
        m_strip->reveal(selected);
    }
}

void TabBarExtended::step(TabExtended *from, int by) {
    if (TabExtended *next = tab(indexOf(from) + by)) {
        next->setFocus(Qt::TabFocusReason);
        next->click();
    }
}

void TabBarExtended::setClosePolicy(ClosePolicy policy) {
    m_closePolicy = policy;
    for (TabExtended *tab : m_tabs) {
        tab->updateGeometry();
        tab->showClose();
    }
}

void TabBarExtended::setPlusButton(const QString &tip) {
    m_plusButton->setTip(tip);
    m_plusButton->setVisible(!tip.isEmpty());
}

// After these events a new tab has its place, and the selected tab can be scrolled into sight.
bool TabBarExtended::event(QEvent *event) {
    const bool isTaken = QWidget::event(event);
    if (m_selected && (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest))
        m_strip->reveal(m_selected);
    return isTaken;
}

void TabBarExtended::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(0, height() - dp(theme::line), width(), dp(theme::line), theme::divider);
}

} // namespace palvant
