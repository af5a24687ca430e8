#pragma once

#include "room/Wire.h"

namespace palvant::room {

struct Tool {
    QString tag, type;
    // For texts: colour, size, font and the text itself. For all others: alpha, width and colour.
    QVariantList settings;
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

    // Makes a shape of one of the six types that can be drawn, such as "pen".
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

// A tab of a window. Its type decides which of the fields are sent.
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

    QString userId;   // the participant who chooses what to share, or whose desktop is shown
    QString resource; // the document, video, link or picture; for an upload, its uid

    // Only for whiteboards and documents.
    std::vector<Block> blocks;
    Pointer pointer;
    int index = 0;
    int page = 0;
    bool isHidden = false;

    QString text;
    int fontSize = 12;
    QString link;

    // Only for videos. The size is in pixels, the duration in seconds and the position in milliseconds.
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
