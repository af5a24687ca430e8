#pragma once

#include "platform/widgets/CommitPass.h"

#include <QAbstractButton>
#include <QPointer>

namespace palvant {

class ButtonWithIcon;
class ScrollableContainer;
class TabBarExtended;

// One tab. It keeps its settings when it is moved.
class TabExtended : public QAbstractButton {
    Q_OBJECT

public:
    void setLabel(const QString &label);
    void setPicture(const QString &picture);
    void setCanClose(bool canClose); // if the policy of the bar allows it
    bool newMessage() const { return m_newMessage; }
    void setNewMessage(bool newMessage);

    QSize sizeHint() const override;

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    friend class TabBarExtended;

    explicit TabExtended(TabBarExtended *bar);
    void showClose();

    TabBarExtended *const m_bar;
    ButtonWithIcon *const m_close;
    QString m_picture;
    bool m_canClose = true;
    bool m_newMessage = false;
};

// A row of tabs, of which one is selected. It scrolls if there is not enough room. When the participant
// closes a tab, the bar only emits closeClicked(): the owner of the pages decides, and removes the tab.
class TabBarExtended : public QWidget {
    Q_OBJECT

public:
    enum ClosePolicy { CLOSE_ALWAYS, CLOSE_NEVER, CLOSE_SELECTED, CLOSE_HOVER };

    explicit TabBarExtended(const QString &name, QWidget *parent = nullptr);

    TabExtended *addTab(const QString &label) { return insertTab(count(), label); }
    TabExtended *insertTab(int index, const QString &label);
    void removeTab(int index);
    void moveTab(int from, int to);
    TabExtended *tab(int index) const { return m_tabs.value(index); }
    int indexOf(const TabExtended *tab) const { return int(m_tabs.indexOf(tab)); }
    int count() const { return int(m_tabs.size()); }

    int selectedIndex() const;
    void setSelectedIndex(int index); // -1: no tab
    void setClosePolicy(ClosePolicy policy);
    ClosePolicy closePolicy() const { return m_closePolicy; }
    // Shows a button behind the last tab. An empty tip hides it.
    void setPlusButton(const QString &tip);

signals:
    // Only the participant causes these signals, never the program.
    void changed(int index);
    void closeClicked(int index);
    void plusClicked();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    friend class TabExtended;

    void select(TabExtended *tab);
    void step(TabExtended *from, int by);

    QList<TabExtended *> m_tabs;
    QPointer<TabExtended> m_selected;
    ClosePolicy m_closePolicy = CLOSE_ALWAYS;
    QWidget *const m_row;
    ScrollableContainer *const m_strip;
    ButtonWithIcon *const m_plusButton;
};

} // namespace palvant
