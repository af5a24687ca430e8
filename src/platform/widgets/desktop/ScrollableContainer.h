#pragma once

#include <QWidget>

namespace palvant {

class ButtonWithIcon;

// A row that can be wider than its container. An arrow shows on each side where the row goes on, and is lit
// if a marked part is out of sight there. The wheel scrolls the row, too.
class ScrollableContainer : public QWidget {
    Q_OBJECT

public:
    explicit ScrollableContainer(QWidget *content, QWidget *parent = nullptr);

    void mark(QWidget *part, bool marked);
    // Brings a part of the content into sight.
    void reveal(const QWidget *part);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    void scrollTo(int value);
    void place();

    QWidget *const m_view;
    QWidget *const m_content;
    ButtonWithIcon *const m_left;
    ButtonWithIcon *const m_right;
    QList<QPointer<QWidget>> m_marked;
    int m_value = 0;
};

} // namespace palvant
