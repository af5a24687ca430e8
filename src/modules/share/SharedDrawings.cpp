#include "modules/share/SharedDrawings.h"

#include "modules/share/ShareController.h"

#include <QScopedValueRollback>

namespace palvant::share {

using whiteboard::LayerModel;
using whiteboard::LayerPointer;
using whiteboard::ShapeModel;
using whiteboard::ShapePointer;

SharedDrawings::SharedDrawings(ShareController &controller, ShareModel &model)
    : m_controller(controller), m_model(model) {
    m_controller.callback("addNewLayer", this, &SharedDrawings::addNewLayer);
    m_controller.callback("removeLayer", this, &SharedDrawings::removeLayer);
    m_controller.callback("changeActiveLayer", this, &SharedDrawings::changeActiveLayer);
    m_controller.callback("addShape", this, &SharedDrawings::addShape);
    m_controller.callback("changeShape", this, &SharedDrawings::changeShape);
    m_controller.callback("removeShape", this, &SharedDrawings::removeShape);
    m_controller.callback("clearLayer", this, &SharedDrawings::clearLayer);
}

// --- What the participant draws

void SharedDrawings::addNewLayerOnServer(const QString &blockId, const LayerPointer &layer) {
    send("addNewLayer", {blockId, toArgument(*layer)}, addition(blockId, layer));
}

void SharedDrawings::removeLayerOnServer(const QString &blockId, const QString &layerId) {
    send("removeLayer", {blockId, layerId}, [=](Drawings &all) { all.removeLayer(layerId); });
}

void SharedDrawings::activeLayerChangeOnServer(const QString &blockId, const QString &layerId) {
    send("changeActiveLayer", {blockId, layerId}, [=](Drawings &all) { all.changeActiveLayer(layerId); });
}

void SharedDrawings::shapeAddOnServer(const ShapePointer &shape, const QString &layerId) {
    send("addShape", {layerId, toArgument(*shape)}, [=](Drawings &all) { all.addShape(layerId, shape); });
}

void SharedDrawings::shapeParamChangedOnServer(const ShapePointer &shape, const QString &layerId) {
    send("changeShape", {layerId, toArgument(*shape)},
         [=](Drawings &all) { all.changeShape(layerId, shape); });
}

void SharedDrawings::removeShapeOnServer(const QString &layerId, const QString &shapeId) {
    send("removeShape", {layerId, shapeId}, [=](Drawings &all) { all.removeShape(layerId, shapeId); });
}

void SharedDrawings::clearLayerOnServer(const QString &layerId) {
    send("clearLayer", {layerId}, [=](Drawings &all) { all.clearLayer(layerId); });
}

void SharedDrawings::send(const QString &command, const QVariantList &arguments, const Change &change) {
    // It can't be made any more if others have removed the layer or the shape first.
    const Change own = [change](Drawings &drawings) {
        try {
            change(drawings);
        } catch (const ArgumentError &) {
        }
    };
    const int number = m_ownChanges.sent({}, own);
    show();
    m_controller.sendChange(command, arguments, [this, own, number](bool isAccepted) {
        m_ownChanges.answered(number);
        if (isAccepted)
            own(m_drawings);
        show();
    });
}

// --- What others draw

void SharedDrawings::addNewLayer(const QString &blockId, const QVariantList &layer) {
    apply(addition(blockId, ParamsReader(layer).readObject<LayerModel>()));
}

void SharedDrawings::removeLayer(const QString &, const QString &layerId) {
    apply([&](Drawings &all) { all.removeLayer(layerId); });
}

// Several boards have blocks with the same id, the number of a page. The layer's id says which one is meant.
void SharedDrawings::changeActiveLayer(const QString &, const QString &layerId) {
    apply([&](Drawings &all) { all.changeActiveLayer(layerId); });
}

void SharedDrawings::addShape(const QString &layerId, const QVariantList &shape) {
    const auto added = ParamsReader(shape).readObject<ShapeModel>();
    apply([&](Drawings &all) { all.addShape(layerId, added); });
}

void SharedDrawings::changeShape(const QString &layerId, const QVariantList &shape) {
    const auto changed = ParamsReader(shape).readObject<ShapeModel>();
    apply([&](Drawings &all) { all.changeShape(layerId, changed); });
}

void SharedDrawings::removeShape(const QString &layerId, const QString &shapeId) {
    apply([&](Drawings &all) { all.removeShape(layerId, shapeId); });
}

void SharedDrawings::clearLayer(const QString &layerId) {
    apply([&](Drawings &all) { all.clearLayer(layerId); });
}

SharedDrawings::Change SharedDrawings::addition(const QString &blockId, const LayerPointer &layer) const {
    return [this, blockId, added = Drawings::Layer(layer)](Drawings &all) {
        all.addLayer(m_model.getWhiteBoardBlockForLayer(blockId, added.layer->id), added);
    };
}

void SharedDrawings::apply(const Change &change) {
    change(m_drawings);
    show();
}

// --- What the model shows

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
