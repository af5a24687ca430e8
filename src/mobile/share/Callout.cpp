#include "mobile/share/Callout.h"

#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::mobile {

Callout::Callout(QWidget *anchor) : m_anchor(anchor) {
    connect(this, &PopUp::pressedOutside, this, [this] { close(); });
}

// Places the callout below the anchor or above it, where there is more room, and never over the edge.
void Callout::updatePopUpPosition() {
    const int gap = dp(theme::gapSmall);
    const QRect area = layer()->area().adjusted(gap, gap, -gap, -gap);
    const QRect anchor =
        m_anchor ? QRect(m_anchor->mapTo(layer()->window(), QPoint()), m_anchor->size()) : area;
    const bool isBelow = anchor.center().y() < area.center().y();
    const int top = isBelow ? anchor.bottom() + gap : anchor.top() - gap - height();
    const auto within = [](int from, int first, int last) { return std::max(std::min(from, last), first); };
    move(within(anchor.right() - width(), area.left(), area.right() - width()),
         within(top, area.top(), area.bottom() - height()));
}

} // namespace palvant::mobile
