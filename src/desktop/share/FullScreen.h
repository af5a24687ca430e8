#pragma once

#include <QObject>
#include <QPointer>
#include <QWidget>

namespace palvant::desktop {

// Shows one view over the whole screen, and puts it back into its layout: also when Escape is pressed, and
// when its own place goes out of sight.
class FullScreen final : public QObject {
    Q_OBJECT

public:
    // Ends before the view does.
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
    QPointer<QWidget> m_place; // stands in the layout meanwhile
    QPointer<QWidget> m_window;
    Qt::WindowStates m_before;
    bool m_isOn = false;
};

} // namespace palvant::desktop
