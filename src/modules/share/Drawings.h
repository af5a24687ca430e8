#pragma once

#include "modules/share/model/WhiteBoardShareArea.h"

namespace palvant::share {

// What is drawn on all boards at one moment. Copies share what they have in common, so they cost little.
class Drawings {
public:
    struct Layer {
        explicit Layer(const whiteboard::LayerPointer &layer)
            : layer(layer), shapes(layer->shapesList.begin(), layer->shapesList.end()) {}

        whiteboard::LayerPointer layer;
        QList<whiteboard::ShapePointer> shapes;
    };
    struct Page {
        BlockPointer block;
        QList<Layer> layers;
        QString activeLayerId;
    };
    QList<Page> pages;

    // These functions throw if there is no such block, layer or shape.
    void addLayer(const BlockPointer &block, const Layer &layer);
    void removeLayer(const QString &layerId);
    void changeActiveLayer(const QString &layerId) { pageOf(layerId).activeLayerId = layerId; }
    void addShape(const QString &layerId, const whiteboard::ShapePointer &shape);
    void changeShape(const QString &layerId, const whiteboard::ShapePointer &shape);
    void removeShape(const QString &layerId, const QString &shapeId);
    void clearLayer(const QString &layerId) { layer(layerId).shapes.clear(); }

    // A null pointer if there is no such page.
    const Page *pageOf(const BlockPointer &block) const;
    const Page *pageOf(const whiteboard::LayerPointer &layer) const;

private:
    Page &pageOf(const QString &layerId);
    Layer &layer(const QString &layerId);
};

} // namespace palvant::share
