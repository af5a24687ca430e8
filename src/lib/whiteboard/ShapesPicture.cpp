#include "lib/whiteboard/ShapesPicture.h"

#include "lib/whiteboard/ShapePainter.h"

namespace palvant::whiteboard {

namespace {

// Shapes are painted for so long at a time, in milliseconds. Input waits no longer than that.
constexpr int SLICE = 4;
// If more parts than this have to be painted anew, they are painted as one.
constexpr std::size_t MOST_PARTS = 16;
// An old picture is shown in a new view unless it would have to be enlarged this much.
constexpr double MOST_GROWTH = 100;

bool differOnlyInPlace(const QTransform &one, const QTransform &other) {
    return one.m11() == other.m11() && one.m12() == other.m12() && one.m21() == other.m21() &&
           one.m22() == other.m22();
}

} // namespace

ShapesPicture::ShapesPicture(QObject *parent) : QObject(parent) {
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, &ShapesPicture::catchUp);
}

void ShapesPicture::catchUp() {
    work(QDeadlineTimer(SLICE, Qt::PreciseTimer));
}

ShapePointer ShapesPicture::shapeAt(QPointF place, double reach) {
    const QRectF around(place.x() - reach, place.y() - reach, 2 * reach, 2 * reach);
    for (std::size_t i = m_items.size(); i-- > 0;) {
        if (boundsOf(m_items[i]).intersects(around) && isNear(*m_items[i].shape, place, reach))
            return m_layer->shapesList.at(qsizetype(i));
    }
    return nullptr;
}

void ShapesPicture::setLayer(const LayerPointer &layer) {
    // A layer that was read again is another object with the same id.
    const bool isSame = layer && m_layer && layer->id() == m_layer->id();
    if (m_layer)
        m_layer->shapesList.disconnect(this);
    m_layer = layer;
    if (layer) {
        using List = ObservableListBase;
        const List *shapes = &layer->shapesList;
        connect(shapes, &List::modelReset, this, [this] { reset(true); });
        connect(shapes, &List::rowsMoved, this, [this] { reset(true); });
        connect(shapes, &List::rowsInserted, this,
                [this](const QModelIndex &, int first, int last) { inserted(first, last - first + 1); });
        connect(shapes, &List::rowsRemoved, this,
                [this](const QModelIndex &, int first, int last) { removed(first, last - first + 1); });
        connect(shapes, &List::dataChanged, this, [this](const QModelIndex &replaced) {
            removed(replaced.row(), 1);
            inserted(replaced.row(), 1);
        });
    }
    reset(isSame);
}

void ShapesPicture::setView(const QTransform &view, const QSize &size) {
    // The view moves only by whole pixels, so that the picture can be moved instead of being painted anew.
    const QTransform whole(view.m11(), view.m12(), view.m21(), view.m22(), std::round(view.dx()),
                           std::round(view.dy()));
    if (whole == m_view && size == m_size)
        return;
    m_view = whole;
    m_size = size.isEmpty() ? QSize(0, 0) : size; // (0, 0) is the size of a null QImage
    emit changed({{}, m_size});
    catchUp();
}

void ShapesPicture::lift(const ShapePointer &shape) {
    if (shape == m_lifted)
        return;
    m_landing = std::exchange(m_lifted, shape);
    if (Item *item = itemOf(m_landing)) {
        item->bounds.reset();
        m_stale.push_back(boundsOf(*item));
    } else {
        m_landing.reset();
    }
    if (Item *item = itemOf(shape))
        m_stale.push_back(boundsOf(*item));
    m_timer.start();
}

void ShapesPicture::paint(QPainter &painter) {
    // A picture that was painted for a tiny view shows nothing, and Qt can't enlarge it so much.
    if (m_view.m11() / m_shown.view.m11() < MOST_GROWTH) {
        painter.save();
        if (m_shown.view != m_view)
            painter.setWorldTransform(m_shown.view.inverted() * m_view, true);
        painter.drawImage(0, 0, m_shown.image);
        painter.restore();
    }
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setWorldTransform(m_view, true);
    for (const ShapePointer &above : {m_landing, m_lifted}) {
        if (above && !whiteboard::boundsOf(*above).isEmpty())
            paintShape(painter, *above);
    }
    painter.restore();
}

void ShapesPicture::reset(bool keepsPicture) {
    m_items.clear();
    if (m_layer) {
        for (const ShapePointer &shape : m_layer->shapesList)
            m_items.push_back({shape.get(), {}});
    }
    m_next.reset();
    m_nextPlace.reset();
    m_stale.clear();
    m_landing.reset();
    if (keepsPicture) {
        m_shown.painted = qsizetype(m_items.size());
        m_next = blank(m_view, m_size);
    } else {
        m_shown = blank(m_view, m_size);
        emit changed({{}, m_size});
    }
    catchUp();
}

void ShapesPicture::inserted(qsizetype first, qsizetype count) {
    m_items.insert(m_items.begin() + first, std::size_t(count), Item{});
    for (qsizetype i = first; i < first + count; ++i) {
        Item &item = m_items[std::size_t(i)];
        item.shape = m_layer->shapesList.at(i).get();
        if (i < m_shown.painted)
            m_stale.push_back(boundsOf(item));
    }
    for (Canvas *canvas : {&m_shown, m_next ? &*m_next : nullptr}) {
        if (canvas && first < canvas->painted)
            canvas->painted += count;
    }
    m_timer.start();
}

void ShapesPicture::removed(qsizetype first, qsizetype count) {
    const auto begin = m_items.begin() + first;
    for (Canvas *canvas : {&m_shown, m_next ? &*m_next : nullptr}) {
        const qsizetype painted = canvas ? std::clamp<qsizetype>(canvas->painted - first, 0, count) : 0;
        for (auto item = begin; item != begin + painted; ++item)
            m_stale.push_back(boundsOf(*item));
        if (painted > 0)
            canvas->painted -= painted;
    }
    m_items.erase(begin, begin + count);
    m_timer.start();
}

ShapesPicture::Item *ShapesPicture::itemOf(const ShapePointer &shape) {
    const auto found = std::ranges::find(m_items, shape.get(), &Item::shape);
    return shape && found != m_items.end() ? &*found : nullptr;
}

const QRectF &ShapesPicture::boundsOf(Item &item) {
    if (!item.bounds)
        item.bounds = whiteboard::boundsOf(*item.shape);
    return *item.bounds;
}

bool ShapesPicture::isDone() const {
    return isAll(m_shown) && !m_next && m_stale.empty() && m_shown.view == m_view &&
           m_shown.image.size() == m_size;
}

// First all new shapes are painted on the shown picture. Then the picture is brought to the present view, and
// at last the stale parts are painted anew.
void ShapesPicture::work(QDeadlineTimer deadline) {
    while (!isDone()) {
        if (!isAll(m_shown))
            emit changed(paintOn(m_shown, deadline));
        else if (m_next && !isAll(*m_next))
            paintOn(*m_next, deadline);
        else if (m_next)
            showNext();
        else
            beginNext();
        if (deadline.hasExpired())
            break;
    }
    if (isDone())
        m_landing.reset();
    else
        m_timer.start();
}

ShapesPicture::Canvas ShapesPicture::blank(const QTransform &view, const QSize &size) {
    Canvas canvas{QImage(size, QImage::Format_ARGB32_Premultiplied), view};
    canvas.image.fill(Qt::transparent);
    return canvas;
}

QRect ShapesPicture::paintOn(Canvas &canvas, const QDeadlineTimer &deadline) {
    QRectF touched;
    const QRectF seen = canvas.view.inverted().mapRect(QRectF(canvas.image.rect()));
    while (!isAll(canvas)) {
        Item &item = m_items[std::size_t(canvas.painted++)];
        const QRectF &bounds = boundsOf(item);
        if (!bounds.intersects(seen) || item.shape == m_lifted.get())
            continue;
        paintShape(canvas.image, canvas.view, *item.shape);
        touched |= bounds;
        if (deadline.hasExpired())
            break;
    }
    return m_view.mapRect(touched).toAlignedRect().adjusted(-1, -1, 1, 1);
}

void ShapesPicture::beginNext() {
    m_nextPlace.reset();
    if (m_shown.image.size() != m_size || !differOnlyInPlace(m_shown.view, m_view)) {
        m_next = blank(m_view, m_size);
    } else if (m_shown.view != m_view) {
        // What stays in view is moved. Only the strips that come into view are painted anew.
        const QPoint way(int(m_view.dx() - m_shown.view.dx()), int(m_view.dy() - m_shown.view.dy()));
        const QRect all = m_shown.image.rect();
        Canvas moved = blank(m_view, m_size);
        moved.painted = m_shown.painted;
        QPainter(&moved.image).drawImage(way, m_shown.image);
        m_shown = std::move(moved);
        const QTransform toBoard = m_view.inverted();
        for (const QRect &bare : QRegion(all) - all.translated(way))
            m_stale.push_back(toBoard.mapRect(QRectF(bare)));
    } else {
        QRectF part = m_stale.back();
        m_stale.pop_back();
        if (m_stale.size() > MOST_PARTS) {
            for (const QRectF &other : std::exchange(m_stale, {}))
                part |= other;
        }
        const QRect area = m_view.mapRect(part).toAlignedRect().adjusted(-1, -1, 1, 1) & m_shown.image.rect();
        if (!area.isEmpty()) {
            m_nextPlace = area.topLeft();
            m_next = blank(m_view * QTransform::fromTranslate(-area.x(), -area.y()), area.size());
        }
    }
}

void ShapesPicture::showNext() {
    QRect part({}, m_size);
    if (m_nextPlace) {
        part = {*m_nextPlace, m_next->image.size()};
        QPainter painter(&m_shown.image);
        painter.setCompositionMode(QPainter::CompositionMode_Source);
        painter.drawImage(*m_nextPlace, m_next->image);
    } else {
        m_shown = std::move(*m_next);
    }
    m_next.reset();
    emit changed(part);
}

} // namespace palvant::whiteboard
