#pragma once

#include "platform/widgets/CommitPass.h"

namespace palvant {

// Pages of which one is shown, and a list of them for a tab bar: a page's label is its window title, its
// picture its window icon. A change of the selection shows in the next pass.
class ViewStackEX : public QWidget {
    Q_OBJECT

public:
    enum class Change { Add, Remove, Reset, Label, Icon };
    Q_ENUM(Change)

    explicit ViewStackEX(QWidget *parent = nullptr);

    // -1 for none. An index without a page shows nothing.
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

    // The first page of an empty stack is selected; later ones leave the shown page selected.
    QWidget *addElement(QWidget *page) { return addElementAt(page, length()); }
    QWidget *addElementAt(QWidget *page, int index);

    // Gives the page back. The selection keeps its number: select again.
    QWidget *removeElement(QWidget *page) { return removeElementAt(getItemIndex(page)); }
    QWidget *removeElementAt(int index);
    QWidget *removeFirstElement() { return removeElementAt(0); }
    QWidget *removeLastElement() { return removeElementAt(length() - 1); }
    // Returns the page that was there.
    QWidget *setItemAt(QWidget *page, int index);
    // The pages die.
    void removeAllElements();

signals:
    // A reset has no page, and the index -1.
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
