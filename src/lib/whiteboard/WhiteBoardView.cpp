#include "lib/whiteboard/WhiteBoardView.h"

namespace palvant::whiteboard {

WhiteBoardView::WhiteBoardView(QWidget *parent) : QWidget(parent) {
    connect(&board, &WhiteBoard::layerShown, this, [this] { m_picture.setLayer(board.activeLayer()); });
    connect(&m_picture, &ShapesPicture::changed, this, [this](const QRect &part) {
        const double ratio = devicePixelRatio();
        update(QRectF(QPointF(part.topLeft()) / ratio, QSizeF(part.size()) / ratio).toAlignedRect());
    });
    m_picture.setLayer(board.activeLayer());
}

void WhiteBoardView::place(const QRectF &area, double unitsWide) {
    m_isPlaced = true;
    m_area = area;
    m_scale = area.width() / unitsWide;
    const double ratio = devicePixelRatio();
    m_picture.setView(
        QTransform::fromScale(ratio, ratio).translate(area.x(), area.y()).scale(m_scale, m_scale),
        size() * ratio);
    update();
}

void WhiteBoardView::fit() {
    const QSizeF size = PLAIN.scaled(this->size(), Qt::KeepAspectRatio);
    place({QPointF(width() - size.width(), height() - size.height()) / 2, size});
    m_isPlaced = false;
}

void WhiteBoardView::resizeEvent(QResizeEvent *) {
    if (m_isPlaced)
        place(m_area, m_area.width() / m_scale);
    else
        fit();
}

void WhiteBoardView::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setClipRect(m_area);
    painter.scale(1 / devicePixelRatio(), 1 / devicePixelRatio());
    m_picture.paint(painter);
}

} // namespace palvant::whiteboard
