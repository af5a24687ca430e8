#include "lib/containers/ViewStackEX.h"

namespace palvant {

ViewStackEX::ViewStackEX(QWidget *parent) : QWidget(parent) {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
}

void ViewStackEX::setSelectedIndex(int index) {
    // After a page was removed, the same index can mean another page.
    const bool isShown = m_commit.isMarked() || getItemAt(index) == m_shown;
    if (index == m_selectedIndex && isShown)
        return;
    m_lastSelectedIndex = std::exchange(m_selectedIndex, index);
    m_commit.mark();
}

void ViewStackEX::setSelectedChild(QWidget *page) {
    if (const int index = getItemIndex(page); index >= 0)
        setSelectedIndex(index);
}

void ViewStackEX::nextIndex() {
    if (m_selectedIndex < length() - 1)
        setSelectedIndex(m_selectedIndex + 1);
}

void ViewStackEX::prevIndex() {
    if (m_selectedIndex > 0)
        setSelectedIndex(m_selectedIndex - 1);
}

QWidget *ViewStackEX::addElementAt(QWidget *page, int index) {
    page->hide();
    static_cast<QVBoxLayout *>(layout())->insertWidget(index, page);
    m_pages.insert(index, page);
    const auto tell = [this, page](Change change) {
        emit collectionChanged(change, page, getItemIndex(page));
    };
    connect(page, &QWidget::windowTitleChanged, this, [tell] { tell(Change::Label); });
    connect(page, &QWidget::windowIconChanged, this, [tell] { tell(Change::Icon); });
    emit valueCommitted();

    if (m_selectedIndex == -1)
        setSelectedIndex(0);
    else if (m_selectedIndex >= index)
        setSelectedIndex(m_selectedIndex + 1);
    else
        emit valueCommitted();
    emit collectionChanged(Change::Add, page, index);
    return page;
}

QWidget *ViewStackEX::removeElementAt(int index) {
    QWidget *const page = getItemAt(index);
    if (!page)
        return nullptr;
    disconnect(page, nullptr, this, nullptr);
    forget(index);
    page->setParent(nullptr);
    emit collectionChanged(Change::Remove, page, index);
    return page;
}

QWidget *ViewStackEX::setItemAt(QWidget *page, int index) {
    QWidget *const before = removeElementAt(index);
    addElementAt(page, index);
    return before;
}

void ViewStackEX::removeAllElements() {
    while (!m_pages.isEmpty()) {
        QWidget *const page = m_pages.last();
        disconnect(page, nullptr, this, nullptr);
        forget(length() - 1);
        page->hide();
        page->deleteLater();
    }
    emit collectionChanged(Change::Reset, nullptr, -1);
}

// Somebody deleted a page, or gave it to another parent.
void ViewStackEX::childEvent(QChildEvent *event) {
    const auto page = std::find(m_pages.cbegin(), m_pages.cend(), event->child());
    if (event->removed() && page != m_pages.cend()) {
        const int index = int(page - m_pages.cbegin());
        forget(index);
        emit collectionChanged(Change::Remove, nullptr, index);
    }
    QWidget::childEvent(event);
}

void ViewStackEX::forget(int index) {
    if (m_pages.takeAt(index) == m_shown)
        m_shown = nullptr;
    if (m_pages.isEmpty())
        setSelectedIndex(-1);
    emit valueCommitted();
}

void ViewStackEX::showSelected() {
    if (m_pages.isEmpty())
        return;
    m_shown = selectedChild();
    for (QWidget *page : m_pages) {
        if (page != m_shown)
            page->hide();
    }
    if (m_shown)
        m_shown->show();
    emit valueCommitted();
    if (m_shown)
        emit selectionChanged(m_lastSelectedIndex, m_selectedIndex, m_shown);
}

} // namespace palvant
