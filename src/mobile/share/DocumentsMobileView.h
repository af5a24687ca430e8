#pragma once

#include "mobile/share/WhiteboardMobileView.h"

namespace palvant::mobile {

// A document, a presentation or a picture, with the drawings on its pages. With a swipe, the participant asks
// the server for another page.
class DocumentsMobileView final : public WhiteboardMobileView {
    Q_OBJECT

public:
    DocumentsMobileView(const std::shared_ptr<share::DocumentShareArea> &area,
                        const resources::ResourceVO &resource, QWidget *parent = nullptr);

signals:
    void painted(); // the page can be read
};

} // namespace palvant::mobile
