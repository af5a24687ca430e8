#include "room/modules/ShareRecords.h"

namespace palvant::room {

void Tool::read(ParamsReader &in) {
    take(in, tag);
    take(in, type);
    const QVariantList left = in.paramsList();
    const qsizetype count = type == "text" ? 4 : 3;
    if (left.size() < count)
        throw ArgumentError("a tool without its settings");
    settings = left.first(count);
    in.setParamsList(left.sliced(count));
}

void Tool::write(ParamsReader &out) const {
    put(out, tag);
    put(out, type);
    put(out, settings);
}

Shape Shape::drawn(const QString &type, const QString &id, Point at, const std::vector<Point> &points,
                   int color, const QString &text) {
    const QString kind = type.first(1).toUpper() + type.sliced(1);
    const auto tag = [&](const QString &begin, const char *end) {
        return "org.zelvora.palvant.modules.share.model.whiteboard." + begin + kind + end;
    };
    const QVariantList settings = type == "text"
                                      ? QVariantList{double(color), 24.0, "_sans", text}
                                      : QVariantList{type == "marker" ? 0.6 : 1.0, 4.0, double(color)};
    Shape shape{.tag = tag("shapes.WhiteBoard", "ShapeModel"),
                .type = type,
                .id = id,
                .x = at.x,
                .y = at.y,
                .tool = {tag("tools.WhiteBoard", "ToolModel"), type, settings},
                .points = points};
    for (const Point &point : points) {
        shape.width = std::max(shape.width, point.x);
        shape.height = std::max(shape.height, point.y);
    }
    return shape;
}

Block Block::page(int number, const QString &layerId, const std::vector<Shape> &shapes) {
    return {{{.id = layerId, .shapes = shapes}}, QString::number(number), layerId};
}

template<class Each>
void Area::forEachField(Each each) {
    const auto all = [&](auto &...fields) { (each(fields), ...); };
    all(type, id, name, windowId);
    if (type == CHOICE)
        all(userId);
    else if (type == WHITEBOARD)
        all(blocks, pointer, index);
    else if (type == DOCUMENT)
        all(blocks, pointer, index, resource, page, isHidden);
    else if (type == BANNER)
        all(resource, text, fontSize, link);
    else if (type == UPLOAD)
        all(resource);
    else if (type == VIDEO)
        all(resource, width, height, duration, isPlaying, position);
    else if (type == LINKED_VIDEO)
        all(resource, isPlaying, position);
    else if (type == DESKTOP || type == STREAM_DESKTOP)
        all(userId, isSuspended);
    else if (!type.isEmpty())
        throw ArgumentError("no kind of area: " + type);
}

void Area::read(ParamsReader &in) {
    forEachField([&](auto &field) { take(in, field); });
}

void Area::write(ParamsReader &out) const {
    Area copy = *this;
    copy.forEachField([&](auto &field) { put(out, field); });
}

} // namespace palvant::room
