#pragma once

#include "room/Room.h"

namespace palvant::room {

// What the host has brought along: files, and the areas that show them.
class Materials {
public:
    explicit Materials(Room &room);

    // Shows the whiteboard, document, presentation, picture, banner, video, desktop or film if the text names
    // it. If somebody has closed it, it comes back.
    void show(const QString &text);

private:
    void add(Resource resource, const QByteArray &content, bool isConverted = true);

    Room &m_room;
    const std::vector<Area> m_areas;
};

} // namespace palvant::room
