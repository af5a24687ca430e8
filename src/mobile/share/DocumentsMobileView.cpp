#include "mobile/share/DocumentsMobileView.h"

#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/views/CursorView.h"
#include "modules/share/views/DocumentViewer.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/ZoomArea.h"

namespace palvant::mobile {

using share::DocumentViewer;

DocumentsMobileView::DocumentsMobileView(std::shared_ptr<share::DocumentShareArea> area,
                                         const resources::ResourceVO &resource, QWidget *parent)
    : WhiteboardMobileView(area, parent), m_area(std::move(area)), viewer(new DocumentViewer(surface)) {
    viewer->lower();
    board->setPaper(Qt::transparent);
    connect(m_area.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_area->currentPage.name())
            showPage();
    });
    connect(viewer, &DocumentViewer::complete, this, [this] {
        showPage();
        m_area->totalPages = viewer->pageCount();
    });
    connect(surface, &ZoomArea::placed, this, &DocumentsMobileView::placeViewer);
    connect(surface, &ZoomArea::swiped, this, &DocumentsMobileView::turn);
    viewer->setSource(share::ShareModule::getInstance().model()->filesAddress + resource.path, resource.id);
    showPage();
}

void DocumentsMobileView::showPage() {
    viewer->gotoPage(m_area->currentPage);
    setPageSize({viewer->getCurrentPageWidth(), viewer->getCurrentPageHeight()});
    board->setVisible(viewer->presentationLoaded());
    placeViewer();
}

// Until there is a page, the viewer has all the room to say what it waits for.
void DocumentsMobileView::placeViewer() {
    viewer->setGeometry(viewer->presentationLoaded() ? surface->place().toRect() : surface->rect());
}

// The page turns when the server says so.
void DocumentsMobileView::turn(int way) {
    const int page = m_area->currentPage + way;
    if (permissions::isAllowed({permissions::PermissionVO::SHARE_CONTENT_SHARING}) && page >= 0 &&
        page < viewer->pageCount())
        PVAPI::shareSetPageOnServer(m_area->id, page);
}

} // namespace palvant::mobile
