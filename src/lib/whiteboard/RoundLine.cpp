#include "lib/whiteboard/RoundLine.h"

#include <cmath>

namespace palvant::whiteboard {

namespace {

// Says for each pixel in a part of the picture how much of it the line covers, from 0 to 1.
struct Cover {
    struct Reach {
        int first, last;
    };

    QRect part;
    std::vector<float> pixels = std::vector<float>(std::size_t(part.width()) * std::size_t(part.height()));
    // The first and the last covered pixel of each row.
    std::vector<Reach> reaches =
        std::vector<Reach>(std::size_t(part.height()), {part.right() + 1, part.left() - 1});

    // The row with this number in the picture. Its index is the x in the picture, too.
    float *line(int y) {
        return pixels.data() + std::ptrdiff_t(part.width()) * (y - part.top()) - part.left();
    }

    void add(QPointF from, QPointF to, float radius);
};

// How much of a pixel is covered depends on its distance from the line between the two points. The square of
// the distance is exact enough, since the edge is only one pixel wide.
[[gnu::always_inline]] inline void Cover::add(QPointF from, QPointF to, float radius) {
    const float outer = radius + 0.5f, inner = std::max(radius - 0.5f, 0.f);
    const float outerSquare = outer * outer, edge = 1 / (outerSquare - inner * inner);
    const float most = std::min(2 * radius, 1.f); // a line thinner than a pixel can't cover a whole one
    const float startX = float(from.x()), startY = float(from.y());
    const float wayX = float(to.x()) - startX, wayY = float(to.y()) - startY;
    const float length = std::hypot(wayX, wayY), perSquare = length > 0 ? 1 / (length * length) : 0;
    const QRect around = QRectF(from, to)
                             .normalized()
                             .adjusted(-double(outer), -double(outer), double(outer), double(outer))
                             .toAlignedRect() &
                         part;
    for (int y = around.top(); y <= around.bottom(); ++y) {
        const float fromStartY = float(y) + 0.5f - startY;
        int first = around.left(), last = around.right();
        if (std::abs(wayY) > 0.001f) {
            // Where the line passes this row, and how far it reaches to both sides.
            const float middle = startX + fromStartY * wayX / wayY, side = outer * length / std::abs(wayY);
            first = int(std::max(float(first), std::floor(middle - side)));
            last = int(std::min(float(last), std::ceil(middle + side)));
        }
        Reach &reach = reaches[std::size_t(y - part.top())];
        reach = {std::min(reach.first, first), std::max(reach.last, last)};
        float *covered = line(y);
        for (int x = first; x <= last; ++x) {
            const float fromStartX = float(x) + 0.5f - startX;
            const float along = std::clamp((fromStartX * wayX + fromStartY * wayY) * perSquare, 0.f, 1.f);
            const float asideX = fromStartX - along * wayX, asideY = fromStartY - along * wayY;
            const float share = (outerSquare - asideX * asideX - asideY * asideY) * edge;
            covered[x] = std::max(covered[x], std::clamp(share, 0.f, most));
        }
    }
}

} // namespace

// Compiled a second time for processors with AVX2. Once Qt has painted a text, it leaves the AVX registers in
// a state in which code without AVX runs half as fast.
#if defined(__x86_64__) && defined(__ELF__)
__attribute__((target_clones("avx2", "default")))
#endif
void paintRoundLine(QImage &picture, const QPolygonF &points, double width,
                                 const QColor &color) {
    const double reach = width / 2 + 1;
    Cover cover{points.boundingRect().adjusted(-reach, -reach, reach, reach).toAlignedRect() &
                picture.rect()};
    for (qsizetype i = 1; i < points.size(); ++i)
        cover.add(points[i - 1], points[i], float(width) / 2);
    const QRgb full = qPremultiply(color.rgba());
    for (int y = cover.part.top(); y <= cover.part.bottom(); ++y) {
        const float *covered = cover.line(y);
        auto *pixels = reinterpret_cast<QRgb *>(picture.scanLine(y));
        const auto [first, last] = cover.reaches[std::size_t(y - cover.part.top())];
        for (int x = first; x <= last; ++x) {
            // Scales two colour channels at a time. The share is in 256ths.
            const auto scaled = [](QRgb pixel, QRgb share) {
                return (((pixel & 0xFF00FF) * share >> 8) & 0xFF00FF) |
                       ((pixel >> 8 & 0xFF00FF) * share & 0xFF00FF00);
            };
            const QRgb above = scaled(full, QRgb(covered[x] * 256));
            pixels[x] = above + scaled(pixels[x], 256 - (above >> 24) - (above >> 31));
        }
    }
}

} // namespace palvant::whiteboard
