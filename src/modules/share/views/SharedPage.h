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

// What the room draws on, with its pointer: a whiteboard, or the page of a document that the room is at.
class SharedPage final : public QWidget {
    Q_OBJECT

public:
    explicit SharedPage(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent = nullptr);
    SharedPage(const std::shared_ptr<DocumentShareArea> &area, const resources::ResourceVO &resource,
               QWidget *parent = nullptr);

    ZoomArea *const surface; // all of it lies in there
    WhiteBoardExtended *const board;
    CursorView *const cursorView;
    DocumentViewer *const viewer; // none for a whiteboard

    // To the next page (1) or the one before (-1), for everybody, where the participant may do that. It turns
    // when the server says so.
    void turn(int way);

    // With what is drawn on it, as large as it is now.
    QImage picture() const;

signals:
    // A document has come, or another of its pages. Its size may be another one.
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
