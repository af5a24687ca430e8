#include "modules/share/SharedDrawings.h"

#include <QScopedValueRollback>

namespace palvant::share {

using whiteboard::LayerPointer;
using whiteboard::ShapePointer;

// --- Drawings

void Drawings::addLayer(const BlockPointer &block, const Layer &added) {
    const auto page = std::ranges::find(std::as_const(pages), block, &Page::block);
    if (page == pages.cend())
        throw ArgumentError("No block for the layer " + added.layer->id);
    if (std::ranges::none_of(page->layers,
                             [&](const Layer &one) { return one.layer->id == added.layer->id; }))
        pages[page - pages.cbegin()].layers.append(added);
}

// If it was active, the layer next to it becomes so.
void Drawings::removeLayer(const QString &layerId) {
    Page &page = pageOf(layerId);
    const qsizetype place = &layer(layerId) - page.layers.data();
    page.layers.removeAt(place);
    if (page.activeLayerId == layerId && !page.layers.isEmpty())
        page.activeLayerId = page.layers[std::min(place, page.layers.size() - 1)].layer->id;
}

void Drawings::addShape(const QString &layerId, const ShapePointer &shape) {
    QList<ShapePointer> &shapes = layer(layerId).shapes;
    shapes.removeIf([&](const ShapePointer &one) { return one->id == shape->id; });
    shapes.append(shape);
}

void Drawings::changeShape(const QString &layerId, const ShapePointer &shape) {
    removeShape(layerId, shape->id);
    layer(layerId).shapes.append(shape);
}

void Drawings::removeShape(const QString &layerId, const QString &shapeId) {
    if (layer(layerId).shapes.removeIf([&](const ShapePointer &one) { return one->id == shapeId; }) == 0)
        throw ArgumentError("No shape " + shapeId + " on the layer " + layerId);
}

const Drawings::Page *Drawings::pageOf(const BlockPointer &block) const {
    const auto page = std::ranges::find(pages, block, &Page::block);
    return page == pages.end() ? nullptr : &*page;
}

const Drawings::Page *Drawings::pageOf(const LayerPointer &layer) const {
    const auto page = std::ranges::find_if(
        pages, [&](const Page &one) { return std::ranges::count(one.layers, layer, &Layer::layer) > 0; });
    return page == pages.end() ? nullptr : &*page;
}

Drawings::Page &Drawings::pageOf(const QString &layerId) {
    const auto has = [&](const Page &page) {
        return std::ranges::any_of(page.layers, [&](const Layer &one) { return one.layer->id == layerId; });
    };
    const auto page = std::ranges::find_if(std::as_const(pages), has);
    if (page == pages.cend())
        throw ArgumentError("No layer " + layerId);
    return pages[page - pages.cbegin()];
}

Drawings::Layer &Drawings::layer(const QString &layerId) {
    return *std::ranges::find_if(pageOf(layerId).layers,
                                 [&](const Layer &one) { return one.layer->id == layerId; });
}

// --- Keeping them the same

void SharedDrawings::changedByOthers(const Change &change) {
    change(m_drawings);
    show();
}

std::function<void(bool)> SharedDrawings::changedHere(const Change &change) {
    // It can't be made any more if others have removed the layer or the shape first.
    const Change own = [change](Drawings &drawings) {
        try {
            change(drawings);
        } catch (const ArgumentError &) {
        }
    };
    const int number = m_ownChanges.sent({}, own);
    show();
    return [this, own, number](bool isAccepted) {
        m_ownChanges.answered(number);
        if (isAccepted)
            own(m_drawings);
        show();
    };
}

// What the server has sent are new objects. But the model keeps layers that were added here and that the
// server doesn't have on this board: it has put them into another one, or doesn't know them yet.
void SharedDrawings::boardsCame() {
    Drawings unknown;
    for (const auto &board : m_model.areas<WhiteBoardShareArea>()) {
        for (const BlockPointer &block : board->whiteBoardBlocks)
            unknown.pages.append({block, {}, block->activeLayerId()});
    }
    Drawings now = unknown;
    m_ownChanges.apply({}, unknown);
    for (Drawings::Page &page : now.pages) {
        if (const Drawings::Page *same = m_drawings.pageOf(page.block)) {
            page = *same;
            continue;
        }
        for (const LayerPointer &layer : page.block->layersList) {
            if (const Drawings::Page *before = m_drawings.pageOf(layer)) {
                page.layers.append(*std::ranges::find(before->layers, layer, &Drawings::Layer::layer));
                if (before->activeLayerId == layer->id)
                    page.activeLayerId = layer->id;
            } else if (!unknown.pageOf(layer)) {
                page.layers.append(Drawings::Layer(layer));
            }
        }
    }
    m_drawings = now;
    show();
}

void SharedDrawings::clear() {
    m_drawings = {};
    m_ownChanges.clear();
}

// Showing the drawings can end what the participant is just drawing. That is a change, too, and leads back
// here.
void SharedDrawings::show() {
    m_isOutOfDate = true;
    if (m_isShowing)
        return;
    const QScopedValueRollback showing(m_isShowing, true);
    while (std::exchange(m_isOutOfDate, false)) {
        Drawings now = m_drawings;
        m_ownChanges.apply({}, now);
        for (const Drawings::Page &page : std::as_const(now.pages)) {
            QList<LayerPointer> layers;
            for (const Drawings::Layer &one : page.layers) {
                one.layer->shapesList.arrange(one.shapes);
                layers.append(one.layer);
            }
            page.block->layersList.arrange(layers);
            page.block->setActiveLayerId(page.activeLayerId);
        }
    }
}

} // namespace palvant::share
