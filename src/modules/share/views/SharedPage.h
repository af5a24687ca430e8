#pragma once

#include "modules/share/model/DocumentShareArea.h"

#include <QWidget>

namespace palvant {
class ZoomArea;
}

namespace palvant::share {

class CursorView;
class DocumentViewer;
class WhiteBoardExtended;

// A page on which the participants draw, with its pointer: a whiteboard, or the present page of a document.
class SharedPage final : public QWidget {
    Q_OBJECT

public:
    explicit SharedPage(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent = nullptr);
    SharedPage(const std::shared_ptr<DocumentShareArea> &area, const resources::ResourceVO &resource,
               QWidget *parent = nullptr);

    ZoomArea *const surface; // the parent of the three below
    WhiteBoardExtended *const board;
    CursorView *const cursorView;
    DocumentViewer *const viewer; // a null pointer for a whiteboard

    // Asks the server to turn to the next page (1) or the one before (-1) for everybody, if the participant
    // may do that.
    void turn(int way);

    // The page with the drawings on it, as large as it is shown now.
    QImage picture() const;

signals:
    // A document was loaded, or another page of it is shown. The size of the page may have changed.
    void pageShown();

private:
    SharedPage(const std::shared_ptr<WhiteBoardShareArea> &area, DocumentViewer *documentViewer,
               QWidget *parent);

    void setPageSize(const QSizeF &size);
    void showPage();
    void placeAll();

    std::shared_ptr<DocumentShareArea> m_document;
    QSizeF m_pageSize; // in drawing units
};

} // namespace palvant::share
