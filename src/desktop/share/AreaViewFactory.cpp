#include "desktop/share/AreaViewFactory.h"

#include "desktop/share/AreaChoiceView.h"
#include "desktop/share/BannerView.h"
#include "desktop/share/DesktopAreaView.h"
#include "desktop/share/ShareDocumentsView.h"
#include "desktop/share/ShareUploadingView.h"
#include "desktop/share/VideoView.h"
#include "desktop/share/WhiteboardView.h"
#include "modules/share/views/UniversalVideoView.h"

namespace palvant::desktop {

using share::AreaPointer;
using share::ShareAreaTypes;

template<class View, class Area>
static QWidget *make(const AreaPointer &area) {
    return new View(std::static_pointer_cast<Area>(area));
}

QWidget *getView(const AreaPointer &area) {
    static const QHash<QString, QWidget *(*)(const AreaPointer &)> views{
        {ShareAreaTypes::DOCUMENT, make<ShareDocumentsView, share::DocumentShareArea>},
        {ShareAreaTypes::VIDEO, make<VideoView, share::VideoShareArea>},
        {ShareAreaTypes::WHITEBOARD, make<WhiteboardView, share::WhiteBoardShareArea>},
        {ShareAreaTypes::DESKTOP, make<DesktopAreaView, share::DesktopShareArea>},
        {ShareAreaTypes::STREAM_DESKTOP, make<DesktopAreaView, share::DesktopShareArea>},
        {ShareAreaTypes::UPLOADING, make<ShareUploadingView, share::UploadShareArea>},
        {ShareAreaTypes::EXTERNAL_VIDEO, make<share::UniversalVideoView, share::ExternalVideoShareArea>},
        {ShareAreaTypes::BANNER, make<BannerView, share::BannerShareArea>},
    };
    const auto make = views.value(area->type);
    return make ? make(area) : new AreaChoiceView(area);
}

} // namespace palvant::desktop
