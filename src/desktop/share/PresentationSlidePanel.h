#pragma once

#include "modules/share/model/DocumentShareArea.h"
#include "platform/media/Pages.h"
#include "platform/widgets/Panel.h"

namespace palvant::desktop {

// A list of a presentation's pages, in which the present one is marked. Participants who may share content
// can turn to another page there.
class PresentationSlidePanel final : public Panel {
    Q_OBJECT

public:
    explicit PresentationSlidePanel(std::shared_ptr<share::DocumentShareArea> area);

    void setPages(const std::shared_ptr<const media::Pages> &pages);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    class Slides;

    void showPage();

    const std::shared_ptr<share::DocumentShareArea> m_area;
    Slides *const slidesList;
};

} // namespace palvant::desktop
