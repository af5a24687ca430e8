#include "platform/widgets/desktop/Snapping.h"

namespace palvant {

static constexpr Qt::Edges flat = Qt::TopEdge | Qt::BottomEdge;
static constexpr Qt::Edges upright = Qt::LeftEdge | Qt::RightEdge;

// Where the place begins and where it ends, measured across the line.
static std::pair<int, int> extent(const QRect &place, Qt::Orientation line) {
    return line == Qt::Horizontal ? std::pair(place.top(), place.top() + place.height())
                                  : std::pair(place.left(), place.left() + place.width());
}

QList<SnapLine> snapLines(const SnapSettings &settings, Qt::Edges dragged, const QSize &container,
                          const QList<QRect> &others) {
    QList<SnapLine> lines;
    const int thick = settings.snapLineThickness;
    if (settings.snapToConteiner) {
        const bool visible = settings.containerSnapLinesVisible;
        lines << SnapLine{Qt::Horizontal, 0, 0, visible}
              << SnapLine{Qt::Horizontal, container.height(), container.height() - thick, visible}
              << SnapLine{Qt::Vertical, 0, 0, visible}
              << SnapLine{Qt::Vertical, container.width(), container.width() - thick, visible};
    }
    if (!settings.snapToContent)
        return lines;
    for (const QRect &other : others) {
        for (const auto &[orientation, edges] : {std::pair(Qt::Horizontal, flat), {Qt::Vertical, upright}}) {
            if (dragged && !(dragged & edges))
                continue;
            const auto [begin, end] = extent(other, orientation);
            lines << SnapLine{orientation, begin, begin - thick, settings.contentSnapLinesVisible}
                  << SnapLine{orientation, end, end, settings.contentSnapLinesVisible};
        }
    }
    return lines;
}

bool isNear(const SnapLine &line, const QRect &window, int distance) {
    const auto [begin, end] = extent(window, line.orientation);
    return std::abs(begin - line.position) <= distance || std::abs(end - line.position) <= distance;
}

QRect snapped(const QRect &wanted, Qt::Edges dragged, const QList<SnapLine> &lines, int snapSize) {
    QRect place = wanted;
    for (const SnapLine &line : lines) {
        const bool isFlat = line.orientation == Qt::Horizontal;
        const auto isInReach = [&](int edge) { return std::abs(edge - line.position) <= snapSize; };
        const int begin = extent(place, line.orientation).first;
        const int end = extent(dragged ? place : wanted, line.orientation).second;
        if (!dragged) {
            const int size = isFlat ? wanted.height() : wanted.width();
            const int to = isInReach(end) ? line.position - size : isInReach(begin) ? line.position : begin;
            isFlat ? place.moveTop(to) : place.moveLeft(to);
            continue;
        }
        if (dragged & (isFlat ? Qt::TopEdge : Qt::LeftEdge) && isInReach(begin))
            isFlat ? place.setTop(line.position) : place.setLeft(line.position);
        if (dragged & (isFlat ? Qt::BottomEdge : Qt::RightEdge) && isInReach(end))
            isFlat ? place.setBottom(line.position - 1) : place.setRight(line.position - 1);
    }
    return place;
}

} // namespace palvant
