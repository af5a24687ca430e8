#pragma once

#include "modules/share/model/WhiteBoardShareArea.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/PressCapture.h"

#include <QTimer>
#include <QVariantAnimation>
#include <QWidget>

namespace palvant::share {

// The pointer of an area: a mark over the page, with the name of the participant who moves it. Only one
// participant at a time can take it, and all others see where it goes.
class CursorView final : public QWidget {
    Q_OBJECT

public:
    explicit CursorView(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent = nullptr);
    ~CursorView() override;

    // Where the whole page lies in the parent.
    void setPage(const QRectF &page);

protected:
    bool event(QEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void follow();
    void showHolder();
    void allowTaking(bool isAllowed);

    void place();

    // This participant drags the pointer. The points are positions on the screen.
    bool isMoving() const { return m_sending.isActive(); }
    void pickUp(QPointF point);
    void moveTo(QPointF point);
    void letGo();
    void send(bool always = false);

    const std::shared_ptr<WhiteBoardShareArea> m_area;
    CommitPass m_pass{this, [this] { follow(); }}; // the record's fields are applied together
    QRectF m_page;
    // From 0 to 1 across and down the page.
    QPointF m_point, m_target;
    QVariantAnimation m_way;
    QString m_name;
    // In this widget.
    QPoint m_mark;
    QRect m_namePlace;

    bool m_mayMove = false;
    PressCapture m_press{this};
    QTimer m_sending;
    QPointF m_grip;         // where the participant holds the mark, from its corner
    bool m_hasSent = false; // whether a place was sent since the participant took the pointer
};

} // namespace palvant::share
