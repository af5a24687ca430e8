#pragma once

#include "platform/widgets/CommitPass.h"

namespace palvant {

// Shows one of its pages, and tells a tab bar which pages there are: the window title of a page is the label
// of its tab, the window icon is the picture. A newly selected page shows in the next pass of the view.
class ViewStackEX : public QWidget {
    Q_OBJECT

public:
    enum class Change { Add, Remove, Reset, Label, Icon };
    Q_ENUM(Change)

    explicit ViewStackEX(QWidget *parent = nullptr);

    // -1: no page is selected. If there is no page at the selected index, the stack is empty to look at.
    int selectedIndex() const { return m_selectedIndex; }
    void setSelectedIndex(int index);
    int lastSelectedIndex() const { return m_lastSelectedIndex; }
    QWidget *selectedChild() const { return getItemAt(m_selectedIndex); }
    void setSelectedChild(QWidget *page);
    void nextIndex();
    void prevIndex();

    int length() const { return int(m_pages.size()); }
    QWidget *getItemAt(int index) const { return m_pages.value(index); }
    int getItemIndex(const QWidget *page) const { return int(m_pages.indexOf(page)); }
    const QList<QWidget *> &toArray() const { return m_pages; }

    // The first page that comes into an empty stack becomes the selected one.
    QWidget *addElement(QWidget *page) { return addElementAt(page, length()); }
    QWidget *addElementAt(QWidget *page, int index);

    // The page now belongs to the caller. The selected index stays the same number, and may mean another page
    // now, so select again after this.
    QWidget *removeElement(QWidget *page) { return removeElementAt(getItemIndex(page)); }
    QWidget *removeElementAt(int index);
    QWidget *removeFirstElement() { return removeElementAt(0); }
    QWidget *removeLastElement() { return removeElementAt(length() - 1); }
    // Returns the page that was there.
    QWidget *setItemAt(QWidget *page, int index);
    // Deletes the pages.
    void removeAllElements();

signals:
    // With Change::Reset there is no page, and the index is -1.
    void collectionChanged(palvant::ViewStackEX::Change change, QWidget *page, int index);
    // After every change of pages or selection.
    void valueCommitted();
    void selectionChanged(int oldIndex, int newIndex, QWidget *page);

protected:
    void childEvent(QChildEvent *event) override;

private:
    void forget(int index);
    void showSelected();

    QList<QWidget *> m_pages;
    QPointer<QWidget> m_shown;
    int m_selectedIndex = -1;
    int m_lastSelectedIndex = -1;
    CommitPass m_commit{this, [this] { showSelected(); }};
};

} // namespace palvant
