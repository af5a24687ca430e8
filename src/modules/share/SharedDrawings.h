#pragma once

#include "core/modules/SentChanges.h"
#include "modules/share/Drawings.h"

namespace palvant::share {

class ShareController;
class ShareModel;

// Sends what the participant draws, and keeps the drawings of the model the same as everybody's.
//
// The server puts the changes of all participants into one order. A change of this participant shows at once,
// but its place in that order is known only when the server answers: what the server has told of others until
// then came first. So this class keeps the drawings as the server has them, and beside them the own changes
// that it hasn't answered yet. The model shows the drawings with these changes made on top. A change that the
// server refuses is left out.
class SharedDrawings final : public QObject {
    Q_OBJECT

public:
    SharedDrawings(ShareController &controller, ShareModel &model);

    void addNewLayerOnServer(const QString &blockId, const whiteboard::LayerPointer &layer);
    void removeLayerOnServer(const QString &blockId, const QString &layerId);
    void activeLayerChangeOnServer(const QString &blockId, const QString &layerId);
    void clearLayerOnServer(const QString &layerId);
    void shapeAddOnServer(const whiteboard::ShapePointer &shape, const QString &layerId);
    void shapeParamChangedOnServer(const whiteboard::ShapePointer &shape, const QString &layerId);
    void removeShapeOnServer(const QString &layerId, const QString &shapeId);
    void changeActiveLayer(const QString &blockId, const QString &layerId); // on this device only

    // The server has sent whole boards, and the model has them.
    void boardsCame();
    void clear();

private:
    using Change = std::function<void(Drawings &)>;

    // What the server calls when others draw.
    void addNewLayer(const QString &blockId, const QVariantList &layer);
    void removeLayer(const QString &blockId, const QString &layerId);
    void addShape(const QString &layerId, const QVariantList &shape);
    void changeShape(const QString &layerId, const QVariantList &shape);
    void removeShape(const QString &layerId, const QString &shapeId);
    void clearLayer(const QString &layerId);

    Change addition(const QString &blockId, const whiteboard::LayerPointer &layer) const;
    void send(const QString &command, const QVariantList &arguments, const Change &change);
    // Throws if the change can't be made.
    void apply(const Change &change);
    void show();

    ShareController &m_controller;
    ShareModel &m_model;
    Drawings m_drawings; // as the server has them
    SentChanges<Drawings> m_ownChanges;
    bool m_isOutOfDate = false; // what the model shows
    bool m_isShowing = false;
};

} // namespace palvant::share
