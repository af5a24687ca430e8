#pragma once

#include "mobile/share/WhiteboardMobileView.h"

namespace palvant::mobile {

// A document, a presentation or a picture, with what is drawn on its pages. A swipe asks for another page.
class DocumentsMobileView final : public WhiteboardMobileView {
    Q_OBJECT

public:
    DocumentsMobileView(const std::shared_ptr<share::DocumentShareArea> &area,
                        const resources::ResourceVO &resource, QWidget *parent = nullptr);

signals:
    void painted(); // the page can be read
};

} // namespace palvant::mobile
