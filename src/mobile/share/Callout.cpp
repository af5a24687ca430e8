#include "mobile/share/Callout.h"

#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::mobile {

Callout::Callout(QWidget *anchor) : m_anchor(anchor) {
    connect(this, &PopUp::pressedOutside, this, [this] { close(); });
}

// Above the anchor where there is room, and never over the edge.
void Callout::updatePopUpPosition() {
    const QRect area =
        layer()->area().adjusted(dp(theme::gap), dp(theme::gap), -dp(theme::gap), -dp(theme::gap));
    const QRect anchor =
        m_anchor ? QRect(m_anchor->mapTo(layer()->window(), QPoint()), m_anchor->size()) : area;
    QRect place(QPoint(), size());
    place.moveBottomRight({anchor.right(), anchor.top() - dp(theme::gapSmall)});
    place.moveTop(std::max(place.top(), area.top()));
    place.moveLeft(std::max(place.left(), area.left()));
    move(place.topLeft());
}

} // namespace palvant::mobile
