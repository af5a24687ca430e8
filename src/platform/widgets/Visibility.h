#pragma once

#include <QWidget>

namespace palvant {

// Tells when a widget goes out of sight and when it is back: with its tab or its window, too. One that is
// shown again at once, as in another window, was never gone. In a minimized window it still counts as seen.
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
