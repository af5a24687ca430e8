#pragma once

#include <QWidget>

namespace palvant {

// One view of the phone client, which a `Navigator` shows. Its actions (`addAction`) are the entries of the
// view menu; an action's data is the name of its picture.
class View : public QWidget {
    Q_OBJECT

public:
    explicit View(QWidget *parent = nullptr);

    // Gives the view a bar at its top, with the window title and these widgets.
    void setActionBar(const QList<QWidget *> &content);

signals:
    // The soft keyboard comes or goes while this view is the active one.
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
