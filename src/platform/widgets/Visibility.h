#pragma once

#include <QWidget>

namespace palvant {

// Tells when a widget is hidden or shown again, also together with its tab or its window. If it is shown
// again at once, for example because it moves to another window, nothing is told. In a minimized window it
// still counts as seen.
class Visibility final : public QObject {
    Q_OBJECT

public:
    explicit Visibility(QWidget *widget);

    bool isSeen() const { return m_isSeen; }

signals:
    void changed(bool isSeen);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void refresh();

    QWidget *const m_widget;
    bool m_isSeen;
};

} // namespace palvant
