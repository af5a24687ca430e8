#pragma once

#include <QList>
#include <QRect>

namespace palvant {

struct SnapSettings {
    bool snapToConteiner = true;
    bool snapToContent = true;
    // A line that is not visible pulls edges, too.
    bool containerSnapLinesVisible = true;
    bool contentSnapLinesVisible = true;
    int snapLineThickness = 1;
    int snapViewSize = 20; // a line shows when an edge is so near
    int snapSize = 15;     // a line pulls an edge that is so near
};

// A line that pulls the edges of a dragged window: an edge of the container, or of another window.
struct SnapLine {
    Qt::Orientation orientation;
    int position;
    int drawPosition; // where the line is painted: beside the other window, not over it
    bool visible;
};

// The lines for a drag of these edges. No edges: the whole window is dragged.
QList<SnapLine> snapLines(const SnapSettings &settings, Qt::Edges dragged, const QSize &container,
                          const QList<QRect> &others);
bool isNear(const SnapLine &line, const QRect &window, int distance);
// The place that the participant wants, pulled onto the lines. If several lines are in reach, the last one
// counts.
QRect snapped(const QRect &wanted, Qt::Edges dragged, const QList<SnapLine> &lines, int snapSize);

} // namespace palvant
