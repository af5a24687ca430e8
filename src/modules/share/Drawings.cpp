#include "modules/share/Drawings.h"

namespace palvant::share {

using whiteboard::LayerPointer;
using whiteboard::ShapePointer;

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

} // namespace palvant::share
