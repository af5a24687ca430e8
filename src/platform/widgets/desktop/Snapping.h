#pragma once

#include <QList>
#include <QRect>

namespace palvant {

struct SnapSettings {
    bool snapToConteiner = true;
    bool snapToContent = true;
    // Lines pull edges whether they show or not.
    bool containerSnapLinesVisible = true;
    bool contentSnapLinesVisible = true;
    int snapLineThickness = 1;
    int snapViewSize = 20; // a line shows when an edge is as near as this
    int snapSize = 15;     // and pulls it from here
};

// A line that pulls the edges of a dragged window: an edge of the container, or of another window.
struct SnapLine {
    Qt::Orientation orientation;
    int position;
    int drawPosition; // beside the other window, not on it
    bool visible;
};

// For a drag of these edges; none: of the whole window.
QList<SnapLine> snapLines(const SnapSettings &settings, Qt::Edges dragged, const QSize &container,
                          const QList<QRect> &others);
bool isNear(const SnapLine &line, const QRect &window, int distance);
// What a drag asks for, pulled onto the lines. The last one in reach wins.
QRect snapped(const QRect &wanted, Qt::Edges dragged, const QList<SnapLine> &lines, int snapSize);

} // namespace palvant
