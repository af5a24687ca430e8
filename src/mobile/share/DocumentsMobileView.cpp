#include "mobile/share/DocumentsMobileView.h"

#include "modules/share/views/DocumentViewer.h"
#include "platform/widgets/ZoomArea.h"

namespace palvant::mobile {

DocumentsMobileView::DocumentsMobileView(const std::shared_ptr<share::DocumentShareArea> &area,
                                         const resources::ResourceVO &resource, QWidget *parent)
    : WhiteboardMobileView(new share::SharedPage(area, resource), parent) {
    connect(page->surface, &ZoomArea::swiped, page, &share::SharedPage::turn);
    connect(page->viewer, &share::DocumentViewer::painted, this, &DocumentsMobileView::painted);
}

} // namespace palvant::mobile
