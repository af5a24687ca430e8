#pragma once

#include "core/modules/BasicModel.h"
#include "modules/share/model/ShareWindowVO.h"
#include "modules/share/model/WhiteBoardShareArea.h"

namespace palvant::share {

class DesktopShareArea;
class VideoShareArea;

// The shared content of a discussion. Changes to unknown windows and areas are ignored.
class ShareModel final : public BasicModel {
public:
    ShareModel();

    // In the order in which they came. Windows and areas keep their records.
    ObservableList<ShareWindowVO> shareWindowsList;
    // The areas of the first window, which is the one that a phone shows; an empty list without a window.
    ObservableList<AbstractShareArea> &getAllAreasForMobile();

    // A start parameter: what the paths of files are appended to.
    Field<QString> filesAddress{this, "filesAddress"};

    // The participant's own desktop, which a companion program sends. Which one, is kept from run to run.
    static inline const QString OLDER_DESKTOP = "0", NEWER_DESKTOP = "1";
    Field<QString> desktopVersion{this, "desktopVersion", NEWER_DESKTOP};
    bool hasNewerDesktop() const { return desktopVersion() != OLDER_DESKTOP; }
    Field<QString> desktopAppVersion{this, "desktopAppVersion"}; // a start parameter, for the companion
    Field<bool> checkingDesktop{this, "checkingDesktop"};        // it is being started
    Field<bool> translatingDesktop{this, "translatingDesktop"};
    // Where the desktop is to appear: in that window, and in the place of that area.
    Field<QString> desktopShareWindowId{this, "desktopShareWindowId"};
    Field<QString> desktopShareAreaId{this, "desktopShareAreaId"};

    WindowPointer getShareWindowById(const QString &windowId) const;
    AreaPointer getShareAreaById(const QString &areaId) const;
    template<class Kind>
    std::shared_ptr<Kind> getShareAreaById(const QString &areaId) const {
        return std::dynamic_pointer_cast<Kind>(getShareAreaById(areaId));
    }
    std::shared_ptr<DesktopShareArea> getDesktopAreaByUserId(const QString &userId) const;
    std::shared_ptr<VideoShareArea> getVideoAreaByStream(const QString &streamName) const;

    // Where a new layer belongs. A client that names the area in the layer's id makes that clear; otherwise
    // it is the first block with that id, those of selected areas before all others.
    BlockPointer getWhiteBoardBlockForLayer(const QString &blockId, const QString &layerId) const;
    BlockPointer getWhiteBoardBlockByLayerId(const QString &layerId) const;
    whiteboard::LayerPointer getWhiteBoardLayerById(const QString &layerId) const;

    // The first call completes the first data.
    void addOrUpdateWindows(const std::vector<WindowPointer> &windows);
    void removeWindowById(const QString &windowId);
    // Each one goes into its window, where it is selected. One that is held is replaced where it stands.
    void addAreas(const std::vector<AreaPointer> &areas);
    void updateAreas(const std::vector<AreaPointer> &areas);
    void setCursor(const CursorModelVO &cursor);

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

private:
    ObservableList<AbstractShareArea> m_noAreas;

    void putLayersHome();
    BlockPointer findBlock(const std::function<bool(const whiteboard::BlockModel &)> &test) const;
};

} // namespace palvant::share
