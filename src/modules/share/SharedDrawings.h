#pragma once

#include "core/modules/SentChanges.h"
#include "modules/share/ShareModel.h"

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

// Keeps the drawings of the model the same as everybody's.
//
// The server puts the changes of all participants into one order. A change of this participant shows at once,
// but its place in that order is known only when the server answers: what the server has told of others until
// then came first. So this class keeps the drawings as the server has them, and beside them the own changes
// that it hasn't answered yet. The model shows the drawings with these changes made on top. A change that the
// server refuses is left out.
class SharedDrawings {
public:
    using Change = std::function<void(Drawings &)>;

    explicit SharedDrawings(ShareModel &model) : m_model(model) {}

    // Others have changed a drawing. Throws if the change can't be made.
    void changedByOthers(const Change &change);
    // The participant has changed a drawing. Call the result when the server answers.
    std::function<void(bool isAccepted)> changedHere(const Change &change);
    // The server has sent whole boards, and the model has them.
    void boardsCame();
    void clear();

private:
    void show();

    ShareModel &m_model;
    Drawings m_drawings; // as the server has them
    SentChanges<Drawings> m_ownChanges;
    bool m_isOutOfDate = false; // what the model shows
    bool m_isShowing = false;
};

} // namespace palvant::share
