#pragma once

#include "modules/share/model/WhiteBoardShareArea.h"
#include "platform/widgets/CommitPass.h"

#include <QTimer>
#include <QVariantAnimation>
#include <QWidget>

namespace palvant::share {

// The pointer of an area: a mark over the page, with the name of whoever moves it. One participant at a time
// can take it; all others see where it goes.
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
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void follow();
    void showHolder();
    void allowTaking(bool isAllowed);

    // The own drag, in the pixels of this widget.
    bool isMoving() const { return m_sending.isActive(); }
    void take(QPointF place);
    void moveTo(QPointF place);
    void letGo();
    void send(bool always = false);

    const std::shared_ptr<WhiteBoardShareArea> m_area;
    CommitPass m_pass{this, [this] { follow(); }}; // its fields belong together
    QRectF m_page;
    // In parts of the page.
    QPointF m_point, m_target;
    QVariantAnimation m_way;
    QString m_name;

    bool m_mayMove = false;
    QTimer m_sending;
    QPointF m_grip;
    bool m_hasSent = false; // since it was taken
};

} // namespace palvant::share
