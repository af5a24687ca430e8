#pragma once

#include "core/modules/BasicModel.h"
#include "modules/share/model/ShareWindowVO.h"
#include "modules/share/model/WhiteBoardShareArea.h"

namespace palvant::share {

class VideoShareArea;

// The shared content of a discussion. Changes to unknown windows and areas are ignored.
class ShareModel final : public BasicModel {
    Q_OBJECT

public:
    ShareModel();

    // In the order in which they came. If the server sends a window again, its record stays and is updated.
    ObservableList<ShareWindowVO> shareWindowsList;
    // The window that the room looks at: the first one with content that isn't hidden, or else the first one
    // with content, or else the first of all. A null pointer if there is no window.
    WindowPointer mainWindow() const;
    // The areas of this window, which is the one that a phone shows; an empty list without a window.
    ObservableList<AbstractShareArea> &getAllAreasForMobile();

    // A start parameter: the address to which the paths of files are appended.
    Field<QString> filesAddress{this, "filesAddress"};

    // One of two companion programs sends the participant's own desktop. The choice is stored.
    static inline const QString OLDER_DESKTOP = "0", NEWER_DESKTOP = "1";
    Field<QString> desktopVersion{this, "desktopVersion", NEWER_DESKTOP};
    bool hasNewerDesktop() const { return desktopVersion() != OLDER_DESKTOP; }
    Field<QString> desktopAppVersion{this, "desktopAppVersion"}; // a start parameter, for the companion
    Field<bool> checkingDesktop{this, "checkingDesktop"};        // the companion is being started
    Field<bool> translatingDesktop{this, "translatingDesktop"};

    WindowPointer getShareWindowById(const QString &windowId) const;
    AreaPointer getShareAreaById(const QString &areaId) const;
    template<class Kind>
    std::shared_ptr<Kind> getShareAreaById(const QString &areaId) const {
        return std::dynamic_pointer_cast<Kind>(getShareAreaById(areaId));
    }
    // All areas of this kind, in all windows.
    template<class Kind = AbstractShareArea>
    std::vector<std::shared_ptr<Kind>> areas() const {
        std::vector<std::shared_ptr<Kind>> found;
        for (const WindowPointer &window : shareWindowsList) {
            for (const AreaPointer &area : window->shareAreasList) {
                if (const auto one = std::dynamic_pointer_cast<Kind>(area))
                    found.push_back(one);
            }
        }
        return found;
    }
    std::shared_ptr<VideoShareArea> getVideoAreaByStream(const QString &streamName) const;

    // The block to which a new layer belongs. If the layer's id says for which area it was made, it is the
    // block of that area. Otherwise it is the first block with this id, beginning with the blocks of selected
    // areas.
    BlockPointer getWhiteBoardBlockForLayer(const QString &blockId, const QString &layerId) const;
    BlockPointer getWhiteBoardBlockByLayerId(const QString &layerId) const;
    whiteboard::LayerPointer getWhiteBoardLayerById(const QString &layerId) const;

    // The first call also tells that the model has its first data.
    void addOrUpdateWindows(const std::vector<WindowPointer> &windows);
    void removeWindowById(const QString &windowId);
    // Puts each area into its window and selects it. If the window has an area with this id, it is replaced.
    void addAreas(const std::vector<AreaPointer> &areas);
    void updateAreas(const std::vector<AreaPointer> &areas);
    void setCursor(const CursorModelVO &cursor);

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

signals:
    // Areas were added, removed or replaced, alone or with their window, or a field of one has changed.
    void areasChanged();

private:
    ObservableList<AbstractShareArea> m_noAreas;

    void watchAreas();
    void putLayersHome();
    // Null if the layer's id doesn't say for which area it was made.
    BlockPointer getHomeOfLayer(const QString &blockId, const QString &layerId) const;
    BlockPointer findBlock(const std::function<bool(const whiteboard::BlockModel &)> &test) const;
};

} // namespace palvant::share
