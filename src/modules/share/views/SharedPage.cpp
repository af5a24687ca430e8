#include "modules/share/views/SharedPage.h"

#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/views/CursorView.h"
#include "modules/share/views/DocumentViewer.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/ZoomArea.h"

#include <QGridLayout>

namespace palvant::share {

SharedPage::SharedPage(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent)
    : SharedPage(area, nullptr, parent) {
    board->setPaper(Qt::white);
    setPageSize(whiteboard::WhiteBoardView::PLAIN);
}

SharedPage::SharedPage(const std::shared_ptr<DocumentShareArea> &area, const resources::ResourceVO &resource,
                       QWidget *parent)
    : SharedPage(area, new DocumentViewer, parent) {
    m_document = area;
    connect(area.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_document->currentPage.name())
            showPage();
    });
    connect(viewer, &DocumentViewer::complete, this, [this] {
        showPage();
        m_document->totalPages = viewer->pageCount();
    });
    viewer->setSource(PVAPI::shareGetSource(resource), resource.id);
    showPage();
}

SharedPage::SharedPage(const std::shared_ptr<WhiteBoardShareArea> &area, DocumentViewer *documentViewer,
                       QWidget *parent)
    : QWidget(parent), surface(new ZoomArea), board(new WhiteBoardExtended),
      cursorView(new CursorView(area, surface)), viewer(documentViewer) {
    auto *whole = new QGridLayout(this);
    whole->setContentsMargins(0, 0, 0, 0);
    whole->addWidget(surface);
    auto *layers = new QGridLayout(surface);
    layers->setContentsMargins(0, 0, 0, 0);
    layers->addWidget(board);
    if (viewer) {
        viewer->setParent(surface);
        viewer->lower();
    }
    cursorView->raise();
    board->setShareArea(area);
    connect(surface, &ZoomArea::placed, this, &SharedPage::placeAll);
}

void SharedPage::setPageSize(const QSizeF &size) {
    m_pageSize = size;
    surface->setPageSize(size);
    placeAll();
}

void SharedPage::showPage() {
    viewer->gotoPage(m_document->currentPage);
    board->setVisible(viewer->presentationLoaded());
    setPageSize({viewer->getCurrentPageWidth(), viewer->getCurrentPageHeight()});
    if (viewer->presentationLoaded())
        emit pageShown();
}

void SharedPage::turn(int way) {
    const int page = m_document ? m_document->nextPage() + way : -1;
    if (permissions::isAllowed({permissions::PermissionVO::SHARE_CONTENT_SHARING}) && page >= 0 &&
        page < viewer->pageCount())
        PVAPI::shareSetPageOnServer(m_document->id, page);
}

QImage SharedPage::picture() const {
    const QSize whole = (surface->place().size() * devicePixelRatioF()).toSize();
    QImage picture = viewer ? viewer->picture(whole) : QImage();
    if (picture.isNull()) {
        picture = QImage(whole, QImage::Format_RGB32);
        picture.fill(Qt::white);
    }
    whiteboard::ShapesPicture shapes;
    shapes.setLayer(board->board.activeLayer());
    const double scale = picture.width() / m_pageSize.width();
    shapes.setView(QTransform::fromScale(scale, scale), picture.size());
    shapes.finish();
    QPainter painter(&picture);
    shapes.paint(painter);
    return picture;
}

// Until the document is loaded, the viewer fills the whole widget, to show the progress or an error.
void SharedPage::placeAll() {
    if (!surface->place().isEmpty()) {
        board->place(surface->place(), m_pageSize.width());
        cursorView->setPage(surface->place());
    }
    if (viewer)
        viewer->setGeometry(viewer->presentationLoaded() ? surface->place().toRect() : surface->rect());
}

} // namespace palvant::share
