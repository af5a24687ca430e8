#pragma once

#include "modules/share/model/WhiteBoardShareArea.h"

#include <QVariantAnimation>
#include <QWidget>

namespace palvant::share {

// The pointer of an area: a mark that somebody moves over the page, with their name.
class CursorView final : public QWidget {
    Q_OBJECT

public:
    explicit CursorView(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent = nullptr);

    // Where the whole page lies in the parent.
    void setPage(const QRectF &page);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void follow();

    const std::shared_ptr<WhiteBoardShareArea> m_area;
    QRectF m_page;
    // In parts of the page.
    QPointF m_point, m_target;
    QVariantAnimation m_way;
    QString m_name;
};

} // namespace palvant::share
