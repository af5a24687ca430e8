#include "modules/share/ShareModel.h"

#include "core/Const.h"
#include "core/modules/ModulesConfig.h"
#include "lib/store/Cookies.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/ModuleViewSettingsVO.h"
#include "modules/share/model/VideoShareArea.h"

namespace palvant::share {

ShareModel::ShareModel() {
    ParamsReader::registerAbstractClass<AbstractShareArea>();
    const QString stored =
        Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, desktopVersion.name()).toString();
    if (!stored.isEmpty())
        desktopVersion = stored;
    connect(this, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == desktopVersion.name())
            Cookies::i().setCookies(Const::ROOM_COOKIES, field, desktopVersion());
    });
    connect(&shareWindowsList, &ObservableListBase::listChanged, this, &ShareModel::watchAreas);
}

void ShareModel::watchAreas() {
    for (const WindowPointer &window : shareWindowsList) {
        const ObservableListBase *areas = &window->shareAreasList;
        connect(areas, &ObservableListBase::listChanged, this, &ShareModel::areasChanged,
                Qt::UniqueConnection);
        connect(areas, &ObservableListBase::recordChanged, this, &ShareModel::areasChanged,
                Qt::UniqueConnection);
    }
    emit areasChanged();
}

WindowPointer ShareModel::mainWindow() const {
    const auto isInUse = [](const ShareWindowVO &window) {
        return std::ranges::any_of(window.shareAreasList,
                                   [](const AreaPointer &area) { return area->hasContent(); });
    };
    const auto isInSight = [&](const ShareWindowVO &window) {
        const auto view = ModelsFacade::getViewSettingsByModelId(window.id);
        return isInUse(window) && !(view && view->hidden);
    };
    if (const WindowPointer window = shareWindowsList.find(isInSight))
        return window;
    const WindowPointer window = shareWindowsList.find(isInUse);
    return window ? window : shareWindowsList.first();
}

ObservableList<AbstractShareArea> &ShareModel::getAllAreasForMobile() {
    const WindowPointer window = mainWindow();
    return window ? window->shareAreasList : m_noAreas;
}

WindowPointer ShareModel::getShareWindowById(const QString &windowId) const {
    return shareWindowsList.find([&](const ShareWindowVO &window) { return window.id == windowId; });
}

AreaPointer ShareModel::getShareAreaById(const QString &areaId) const {
    for (const WindowPointer &window : shareWindowsList) {
        if (const AreaPointer area = window->getAreaById(areaId))
            return area;
    }
    return nullptr;
}

std::shared_ptr<VideoShareArea> ShareModel::getVideoAreaByStream(const QString &streamName) const {
    const QString &prefix = VideoShareArea::STREAM;
    return streamName.startsWith(prefix) ? getShareAreaById<VideoShareArea>(streamName.mid(prefix.size()))
                                         : nullptr;
}

// --- Drawings

BlockPointer ShareModel::findBlock(const std::function<bool(const whiteboard::BlockModel &)> &test) const {
    for (const bool selected : {true, false}) {
        for (const WindowPointer &window : shareWindowsList) {
            for (const AreaPointer &area : window->shareAreasList) {
                const auto board = std::dynamic_pointer_cast<WhiteBoardShareArea>(area);
                if (!board || (selected && area->id != window->selectedAreaId))
                    continue;
                if (const BlockPointer block = board->whiteBoardBlocks.find(test))
                    return block;
            }
        }
    }
    return nullptr;
}

BlockPointer ShareModel::getWhiteBoardBlockForLayer(const QString &blockId, const QString &layerId) const {
    const BlockPointer home = getHomeOfLayer(blockId, layerId);
    return home ? home : findBlock([&](const whiteboard::BlockModel &block) { return block.id == blockId; });
}

BlockPointer ShareModel::getHomeOfLayer(const QString &blockId, const QString &layerId) const {
    for (const auto &board : areas<WhiteBoardShareArea>()) {
        if (board->isHomeOf(layerId))
            return board->getWhiteBoardBlockById(blockId);
    }
    return nullptr;
}

BlockPointer ShareModel::getWhiteBoardBlockByLayerId(const QString &layerId) const {
    return findBlock(
        [&](const whiteboard::BlockModel &block) { return block.getLayerById(layerId) != nullptr; });
}

whiteboard::LayerPointer ShareModel::getWhiteBoardLayerById(const QString &layerId) const {
    const BlockPointer block = getWhiteBoardBlockByLayerId(layerId);
    return block ? block->getLayerById(layerId) : nullptr;
}

// When a layer is added, the server is told only the page, not the board. So it may have put the layer into
// another board that has such a page. The layer's id says to which board it belongs.
void ShareModel::putLayersHome() {
    std::vector<BlockPointer> blocks;
    for (const auto &board : areas<WhiteBoardShareArea>())
        blocks.insert(blocks.end(), board->whiteBoardBlocks.begin(), board->whiteBoardBlocks.end());
    for (const BlockPointer &block : blocks) {
        const std::vector<whiteboard::LayerPointer> layers(block->layersList.begin(),
                                                           block->layersList.end());
        for (const whiteboard::LayerPointer &layer : layers) {
            const BlockPointer home = getHomeOfLayer(block->id, layer->id);
            if (!home || home == block)
                continue;
            const bool isActive = block->activeLayer() == layer;
            block->layersList.remove(layer);
            if (home->getLayerById(layer->id))
                continue;
            home->layersList.append(layer);
            if (isActive)
                home->activeLayer = layer;
        }
    }
}

// --- What the server brings

void ShareModel::addOrUpdateWindows(const std::vector<WindowPointer> &windows) {
    for (const WindowPointer &window : windows) {
        if (const WindowPointer held = getShareWindowById(window->id))
            held->update(*window);
        else
            shareWindowsList.append(window);
    }
    putLayersHome();
    initializeComplete();
}

void ShareModel::removeWindowById(const QString &windowId) {
    shareWindowsList.remove(getShareWindowById(windowId));
}

void ShareModel::addAreas(const std::vector<AreaPointer> &areas) {
    for (const AreaPointer &area : areas) {
        const WindowPointer window = getShareWindowById(area->shareWindowId);
        if (!window)
            continue;
        if (const AreaPointer held = window->getAreaById(area->id))
            window->shareAreasList.replace(window->shareAreasList.indexOf(held), area);
        else
            window->shareAreasList.append(area);
        window->selectedAreaId = area->id;
    }
}

void ShareModel::updateAreas(const std::vector<AreaPointer> &areas) {
    for (const AreaPointer &area : areas) {
        for (const WindowPointer &window : shareWindowsList) {
            const AreaPointer held = window->getAreaById(area->id);
            if (!held)
                continue;
            if (held->type == area->type)
                held->update(*area);
            else
                window->shareAreasList.replace(window->shareAreasList.indexOf(held), area);
            break;
        }
    }
    putLayersHome();
}

void ShareModel::setCursor(const CursorModelVO &cursor) {
    if (const auto area = getShareAreaById<WhiteBoardShareArea>(cursor.shareAreaId))
        area->cursorModel.update(cursor);
}

void ShareModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    filesAddress = param("filesAddress");
    desktopAppVersion = params.value("desktopVersion", "0").toString();
}

// When a replay jumps back, the windows stay, and are updated from the recording.
void ShareModel::clearModel() {
    BasicModel::clearModel();
    if (!ModulesConfig::isRewinding())
        shareWindowsList.clear();
}

} // namespace palvant::share
