#include "lib/popups/AlertIconsManager.h"

#include <QHash>
#include <QPainterPathStroker>

namespace palvant {

namespace {

struct Icon {
    QRgb top = 0;
    QRgb bottom = 0;
    QPainterPath outline;
};

QPainterPath line(std::initializer_list<QPointF> points) {
    QPainterPath path(*points.begin());
    for (const QPointF &point : points)
        path.lineTo(point);
    return path;
}

// A line with flat ends.
QPainterPath stroke(const QPainterPath &path, double width) {
    QPainterPathStroker stroker;
    stroker.setWidth(width);
    stroker.setCapStyle(Qt::FlatCap);
    stroker.setJoinStyle(Qt::MiterJoin);
    stroker.setCurveThreshold(0.05);
    return stroker.createStroke(path);
}

QPainterPath dot(double x, double y, double radius) {
    QPainterPath path;
    path.addEllipse({x, y}, radius, radius);
    return path;
}

QPainterPath information() {
    QPainterPath stem = line({{0, 14}, {0.5, 11.5}, {7.6, 11.5}, {5, 24.6}});
    stem.quadTo(4.8, 26.4, 7, 25.8);
    stem.lineTo(6.6, 28.4);
    stem.quadTo(5, 30, 3, 30);
    stem.quadTo(0, 30, 0.6, 26);
    stem.lineTo(2.6, 14);
    return stem + dot(7.3, 3.2, 3.2);
}

QPainterPath question() {
    QPainterPath hook({2.25, 8.8});
    hook.quadTo(2.25, 2.25, 8, 2.25);
    hook.quadTo(13.8, 2.25, 13.8, 8);
    hook.quadTo(13.8, 11, 10.8, 13.4);
    hook.quadTo(7.8, 15.8, 7.8, 20.6);
    return stroke(hook, 4.5) + dot(7.8, 26.75, 3.25);
}

const Icon &icon(const QString &kind) {
    static const QHash<QString, Icon> icons{
        {AlertIconsManager::INFO_TYPE, {0x0254A4, 0x11B8FB, information()}},
        {AlertIconsManager::QUESTION_TYPE, {0x0254A4, 0x11B8FB, question()}},
        {AlertIconsManager::DONE_TYPE,
         {0x217D01, 0x8BD111, stroke(line({{1.8, 12.5}, {7.5, 18.5}, {18, 1.4}}), 5)}},
        {AlertIconsManager::WARNING_TYPE,
         {0xFF5C00, 0xFCBB0B,
          line({{0, 0}, {7.85, 0}, {5.9, 19.8}, {1.95, 19.8}, {0, 0}}) + dot(3.925, 26.75, 3.25)}},
        {AlertIconsManager::ERROR_TYPE,
         {0xA61402, 0xFC4711, stroke(line({{2, 2}, {18, 18}}), 5.5) + stroke(line({{18, 2}, {2, 18}}), 5.5)}},
    };
    static const Icon none;
    const auto found = icons.constFind(kind);
    return found == icons.cend() ? none : *found;
}

} // namespace

QRgb AlertIconsManager::getTopIconColor(const QString &kind) {
    return icon(kind).top;
}

QRgb AlertIconsManager::getBottomIconColor(const QString &kind) {
    return icon(kind).bottom;
}

QPainterPath AlertIconsManager::getIconData(const QString &kind) {
    return icon(kind).outline;
}

} // namespace palvant
