#pragma once

#include <QWidget>

namespace palvant {

// One screen of the phone, shown by a `Navigator`. Its actions (`addAction`) are the entries of the view
// menu; an action's data names its picture.
class View : public QWidget {
    Q_OBJECT

public:
    explicit View(QWidget *parent = nullptr);

    // A bar above the view's layout, with its window title and these widgets. Without this call there is
    // none.
    void setActionBar(const QList<QWidget *> &content);

signals:
    // The soft keyboard, while this view is the active one.
    void softKeyboardActivating();
    void softKeyboardActivate();
    void softKeyboardDeactivate();

protected:
    bool event(QEvent *event) override;

private:
    void placeActionBar();

    QWidget *m_actionBar = nullptr;
};

} // namespace palvant
