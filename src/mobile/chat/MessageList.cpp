#include "mobile/chat/MessageList.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

namespace palvant::mobile {

MessageList::MessageList(QWidget *parent) : SteadyList(parent), m_renderer(new MessageItemRenderer(this)) {
    setItemDelegate(m_renderer);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setFrameShape(NoFrame);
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

QString MessageList::linkAt(const QPoint &point) const {
    const QModelIndex row = indexAt(point);
    if (!row.isValid())
        return {};
    QStyleOptionViewItem option;
    initViewItemOption(&option);
    option.rect = visualRect(row);
    return m_renderer->linkAt(point, option, row);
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

// Who has no finger opens the first link of a row.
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

} // namespace palvant::mobile
