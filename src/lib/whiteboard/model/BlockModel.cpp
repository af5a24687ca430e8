#include "lib/whiteboard/model/BlockModel.h"

namespace palvant::whiteboard {

BlockModel::BlockModel(const QString &blockId) {
    id = blockId.isEmpty() ? "0" : blockId;
    connect(&layersList, &ObservableListBase::rowsRemoved, this,
            [this](const QModelIndex &, int first) { layersChanged(first); });
    connect(&layersList, &ObservableListBase::listChanged, this, [this] { layersChanged(0); });
    layersList.append(std::make_shared<LayerModel>());
}

LayerPointer BlockModel::getLayerById(const QString &layerId) const {
    return layersList.find([&](const LayerModel &layer) { return layer.id == layerId; });
}

QString BlockModel::activeLayerId() const {
    return activeLayer() ? activeLayer()->id : m_missingLayerId;
}

bool BlockModel::setActiveLayerId(const QString &layerId) {
    const LayerPointer layer = getLayerById(layerId);
    if (layer)
        activeLayer = layer;
    return layer != nullptr;
}

LayerPointer BlockModel::addNewLayer(const QString &idPrefix) {
    const auto layer = std::make_shared<LayerModel>();
    layer->id = idPrefix + layer->id->mid(idPrefix.size());
    layer->index = m_lastLayerIndex + 1;
    layersList.append(layer);
    return layer;
}

void BlockModel::write(ParamsReader &out) const {
    out.writeArray(layersList);
    out.writeString(id);
    out.writeString(activeLayerId());
}

void BlockModel::read(ParamsReader &in) {
    const auto layers = in.readArray<LayerModel>();
    id = in.readString();
    const QString activeId = in.readString();
    layersList.assign(layers);
    m_missingLayerId = setActiveLayerId(activeId) ? QString() : activeId;
}

void BlockModel::layersChanged(qsizetype place) {
    for (const LayerPointer &layer : layersList)
        m_lastLayerIndex = std::max(m_lastLayerIndex, layer->index());
    if (layersList.isEmpty())
        activeLayer = nullptr;
    else if (!layersList.contains(activeLayer()) && (!activeLayer() || !setActiveLayerId(activeLayer()->id)))
        activeLayer = layersList.at(std::min(place, layersList.size() - 1));
}

} // namespace palvant::whiteboard
