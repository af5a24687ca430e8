#pragma once

#include "room/Wire.h"

namespace palvant::room {

struct Tool {
    QString tag, type;
    QVariantList
        settings; // of a text: colour, size, font and the text; of all others: alpha, width and colour
    void read(ParamsReader &in);
    void write(ParamsReader &out) const;
};

struct Point {
    double x = 0, y = 0;
    auto fields() { return std::tie(x, y); }
};

struct Shape {
    QString tag, type, id;
    double x = 0, y = 0, width = 0, rotation = 0, height = 0, scaleX = 1, scaleY = 1;
    int depth = 0;
    Tool tool;
    std::vector<Point> points;
    auto fields() {
        return std::tie(tag, type, id, x, y, width, rotation, height, scaleX, scaleY, depth, tool, points);
    }

    // One of the six that can be drawn, such as "pen".
    static Shape drawn(const QString &type, const QString &id, Point at, const std::vector<Point> &points,
                       int color = 0xC9792F, const QString &text = {});
};

struct Layer {
    QString id;
    int index = 0;
    QString name = "Layer";
    std::vector<Shape> shapes;
    auto fields() { return std::tie(id, index, name, shapes); }
};

// What is drawn on one page.
struct Block {
    std::vector<Layer> layers;
    QString id = "0";
    QString activeLayerId;
    auto fields() { return std::tie(layers, id, activeLayerId); }

    static Block page(int number, const QString &layerId, const std::vector<Shape> &shapes = {});
};

struct Pointer {
    double x = 0, y = 0;
    bool isVisible = false;
    QString userId;
    QString areaId;
    auto fields() { return std::tie(x, y, isVisible, userId, areaId); }
};

// One tab of a window. What it has besides its head depends on its type.
struct Area {
    static inline const QString FAMILY = "org.zelvora.palvant.modules.share.model.area.";
    static inline const QString CHOICE = FAMILY + "ChooseShareArea";
    static inline const QString WHITEBOARD = FAMILY + "WhiteBoardShareArea";
    static inline const QString DOCUMENT = FAMILY + "DocumentShareArea";
    static inline const QString BANNER = FAMILY + "BannerShareArea";
    static inline const QString UPLOAD = FAMILY + "UploadShareArea";
    static inline const QString VIDEO = FAMILY + "VideoShareArea";
    static inline const QString LINKED_VIDEO = FAMILY + "ExternalVideoShareArea";
    static inline const QString DESKTOP = FAMILY + "DesktopShareArea";
    static inline const QString STREAM_DESKTOP = FAMILY + "StreamDesktopShareArea";

    QString type, id, name, windowId;

    QString userId;   // who chooses, or whose desktop it is
    QString resource; // of a document, a video, a link or a banner's picture; of an upload its uid

    // Of whiteboards and documents.
    std::vector<Block> blocks;
    Pointer pointer;
    int index = 0;
    int page = 0;
    bool isHidden = false;

    QString text;
    int fontSize = 12;
    QString link;

    // Of videos: in pixels, seconds and milliseconds.
    int width = 640, height = 360, duration = 60;
    bool isPlaying = false;
    int position = 0;

    bool isSuspended = false;

    void read(ParamsReader &in);
    void write(ParamsReader &out) const;

private:
    template<class Each>
    void forEachField(Each each);
};

struct ShareWindow {
    QString id;
    QString lockUserId;
    std::vector<Area> areas;
    QString selectedAreaId;
    bool visible = true;
    auto fields() { return std::tie(id, lockUserId, areas, selectedAreaId, visible); }
};

struct VideoMetadata {
    double duration = 0;
    int width = 0;
    int height = 0;
    auto fields() { return std::tie(duration, width, height); }
};

} // namespace palvant::room
