#include "mobile/share/MobileAreaViewFactory.h"

#include "core/PlayerType.h"
#include "lib/texts/Resource.h"
#include "mobile/share/DocumentsMobileView.h"
#include "mobile/share/VideoSimpleView.h"
#include "mobile/share/WhiteboardMobileView.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/views/BannerPage.h"
#include "modules/share/views/ShareDesktopView.h"
#include "modules/share/views/ShareStreamDesktopView.h"
#include "modules/share/views/SimpleAreaView.h"
#include "modules/share/views/UniversalVideoView.h"

namespace palvant::mobile {

using resources::ResourceVO;
using share::ShareAreaTypes;

template<class View, class Area>
static QWidget *make(const share::AreaPointer &area) {
    return new View(std::static_pointer_cast<Area>(area));
}

static QString noticeFor(const QString &kind) {
    if (kind == ShareAreaTypes::CHOOSE)
        return text("mobile", "areaIsChosen");
    if (kind == ShareAreaTypes::UPLOADING)
        return text("mobile", "areaIsUploaded");
    if (kind == ShareAreaTypes::VIDEO || kind == ShareAreaTypes::EXTERNAL_VIDEO)
        return text("mobile", "videoNotShown");
    if (kind == ShareAreaTypes::STREAM_DESKTOP)
        return text("mobile", "desktopNotShown");
    if (kind == ResourceVO::DOCUMENT || kind == ResourceVO::PRESENTATION_P2F)
        return text("mobile", "documentNotShown");
    return text("mobile", "areaNotShown");
}

QWidget *MobileAreaViewFactory::getSimpleView(const share::AreaPointer &area, const QString &kind,
                                              const std::shared_ptr<ResourceVO> &resource) {
    if (kind == ShareAreaTypes::WHITEBOARD)
        return new WhiteboardMobileView(
            new share::SharedPage(std::static_pointer_cast<share::WhiteBoardShareArea>(area)));
    if (kind == ShareAreaTypes::BANNER)
        return make<share::BannerPage, share::BannerShareArea>(area);
    if (kind == ShareAreaTypes::DESKTOP)
        return make<share::ShareDesktopView, share::DesktopShareArea>(area);
    const bool isVimeo = kind == ShareAreaTypes::EXTERNAL_VIDEO && resource && resource->isVimeoURL();
    if (!isVimeo && !PlayerType::isIOS()) {
        if (kind == ShareAreaTypes::VIDEO)
            return make<VideoSimpleView, share::VideoShareArea>(area);
        if (kind == ShareAreaTypes::STREAM_DESKTOP)
            return make<share::ShareStreamDesktopView, share::StreamDesktopShareArea>(area);
        if (kind == ShareAreaTypes::EXTERNAL_VIDEO)
            return make<share::UniversalVideoView, share::ExternalVideoShareArea>(area);
    }
    const bool isDocument = kind == ResourceVO::DOCUMENT || kind == ResourceVO::PRESENTATION_P2F;
    const bool isPicture = kind == ResourceVO::IMAGE || kind == ResourceVO::PRESENTATION_RAW;
    if (isPicture || (isDocument && !PlayerType::isIOS()))
        return new DocumentsMobileView(std::static_pointer_cast<share::DocumentShareArea>(area), *resource);
    return new share::SimpleAreaView(noticeFor(kind));
}

} // namespace palvant::mobile
