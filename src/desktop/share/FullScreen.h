#pragma once

#include <QObject>
#include <QPointer>
#include <QWidget>

namespace palvant::desktop {

// Shows a view on the whole screen, and later puts it back into its layout. The view also goes back when
// Escape is pressed, or when its place in the layout is hidden, for example by another tab.
class FullScreen final : public QObject {
    Q_OBJECT

public:
    // The view must live longer than this object.
    explicit FullScreen(QWidget *view) : m_view(view) {}
    ~FullScreen() override;

    bool isOn() const { return m_isOn; }
    void setOn(bool isOn);

signals:
    void changed(bool isOn);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    bool isForView(const QEvent *event) const;

    QWidget *const m_view;
    QPointer<QWidget> m_place; // takes the view's place in the layout meanwhile
    QPointer<QWidget> m_window;
    Qt::WindowStates m_before;
    bool m_isOn = false;
};

} // namespace palvant::desktop
