#include "lib/whiteboard/Simplify.h"

#include <algorithm>

namespace palvant::whiteboard {

namespace {

double squareOf(QPointF way) {
    return QPointF::dotProduct(way, way);
}

double squareDistance(QPointF point, QPointF from, QPointF to) {
    const QPointF way = to - from;
    const double along = way.isNull() ? 0 : QPointF::dotProduct(point - from, way) / squareOf(way);
    return squareOf(point - from - std::clamp(along, 0.0, 1.0) * way);
}

// Leaves out points that are close to the one before. The last point always stays.
QList<QPointF> withoutNear(const QList<QPointF> &points, double square) {
    QList<QPointF> kept = points.first(1);
    for (qsizetype i = 1; i < points.size(); ++i) {
        if (i == points.size() - 1 || squareOf(points[i] - kept.last()) > square)
            kept += points[i];
    }
    return kept;
}

// Looks for the point that is farthest from the straight line between the two ends. If it is too far away, it
// stays, and divides the stroke into two parts, which are treated in the same way.
QList<QPointF> withoutStraight(const QList<QPointF> &points, double square) {
    std::vector<bool> isKept(std::size_t(points.size()));
    isKept.front() = isKept.back() = true;
    std::vector<std::pair<qsizetype, qsizetype>> parts{{0, points.size() - 1}};
    while (!parts.empty()) {
        const auto [first, last] = parts.back();
        parts.pop_back();
        // All clients compare whole numbers here, so that the same stroke gets the same points everywhere.
        int largest = 0;
        qsizetype farthest = first;
        for (qsizetype i = first + 1; i < last; ++i) {
            const int distance = int(std::min(squareDistance(points[i], points[first], points[last]), 1e9));
            if (distance > largest) {
                largest = distance;
                farthest = i;
            }
        }
        if (largest > square) {
            isKept[std::size_t(farthest)] = true;
            parts.insert(parts.end(), {{first, farthest}, {farthest, last}});
        }
    }
    QList<QPointF> kept;
    for (qsizetype i = 0; i < points.size(); ++i) {
        if (isKept[std::size_t(i)])
            kept += points[i];
    }
    return kept;
}

} // namespace

QList<QPointF> simplify(const QList<QPointF> &points, double tolerance) {
    const double square = tolerance * tolerance;
    return points.isEmpty() ? points : withoutStraight(withoutNear(points, square), square);
}

} // namespace palvant::whiteboard
