#pragma once

#include "mobile/share/WhiteboardMobileView.h"

namespace palvant::share {
class DocumentShareArea;
class DocumentViewer;
} // namespace palvant::share

namespace palvant::resources {
class ResourceVO;
}

namespace palvant::mobile {

// A document, a presentation or a picture, with what is drawn on its pages. It shows the page that the room
// is at. A swipe asks for another one.
class DocumentsMobileView final : public WhiteboardMobileView {
    Q_OBJECT

public:
    DocumentsMobileView(std::shared_ptr<share::DocumentShareArea> area, const resources::ResourceVO &resource,
                        QWidget *parent = nullptr);

private:
    void showPage();
    void turn(int way);
    void placeViewer();

    const std::shared_ptr<share::DocumentShareArea> m_area;
    share::DocumentViewer *const viewer;
};

} // namespace palvant::mobile
