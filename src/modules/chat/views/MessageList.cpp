#include "modules/chat/views/MessageList.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

namespace palvant::chat {

MessageList::MessageList(QWidget *parent, const ChatSettings *settings)
    : SteadyList(parent), m_renderer(new MessageItemRenderer(this, settings)) {
    setItemDelegate(m_renderer);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setFrameShape(NoFrame);
    if (settings)
        connect(settings, &Record::fieldChanged, this, [this] {
            m_renderer->forgetAll();
            scheduleDelayedItemsLayout();
        });
}

void MessageList::reset() {
    m_renderer->forgetAll();
    SteadyList::reset();
}

void MessageList::dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) {
    m_renderer->forget(first, last);
    SteadyList::dataChanged(first, last, roles);
}

void MessageList::rowsAboutToBeRemoved(const QModelIndex &parent, int first, int last) {
    m_renderer->forget(model()->index(first, 0), model()->index(last, 0));
    SteadyList::rowsAboutToBeRemoved(parent, first, last);
}

void MessageList::paintEvent(QPaintEvent *event) {
    SteadyList::paintEvent(event);
    if (model()->rowCount() > 0)
        return;
    QPainter painter(viewport());
    painter.setPen(theme::textMuted);
    painter.drawText(viewport()->rect(), Qt::AlignCenter, text("chat", "labelEmpty"));
}

QStyleOptionViewItem MessageList::optionOf(const QModelIndex &row) const {
    QStyleOptionViewItem option;
    initViewItemOption(&option);
    option.rect = visualRect(row);
    return option;
}

QRect MessageList::sidePlace(const QModelIndex &row) const {
    return m_renderer->sidePlace(optionOf(row));
}

QString MessageList::linkAt(const QPoint &point) const {
    const QModelIndex row = indexAt(point);
    return row.isValid() ? m_renderer->linkAt(point, optionOf(row), row) : QString();
}

void MessageList::mousePressEvent(QMouseEvent *event) {
    SteadyList::mousePressEvent(event);
    m_pressedLink = event->button() == Qt::LeftButton ? linkAt(event->pos()) : QString();
}

void MessageList::mouseReleaseEvent(QMouseEvent *event) {
    SteadyList::mouseReleaseEvent(event);
    if (m_pressedLink == linkAt(event->pos()))
        openWebLink(m_pressedLink);
}

// Enter opens the first link of the current row.
void MessageList::keyPressEvent(QKeyEvent *event) {
    const bool wasInSight = beginInSight();
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        SteadyList::keyPressEvent(event);
    else if (wasInSight)
        openWebLink(MessageItemRenderer::firstLink(currentIndex()));
}

void MessageList::focusInEvent(QFocusEvent *event) {
    SteadyList::focusInEvent(event);
    if (event->reason() != Qt::MouseFocusReason)
        beginInSight();
}

bool MessageList::beginInSight() {
    const bool isInSight = viewport()->rect().intersects(visualRect(currentIndex()));
    if (!isInSight && lastInSight().isValid())
        setCurrentIndex(lastInSight());
    return isInSight;
}

} // namespace palvant::chat
