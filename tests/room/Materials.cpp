#include "room/Materials.h"

#include "room/Papers.h"
#include "room/Pictures.h"

namespace palvant::room {

namespace {

// The points of a circle, as a hand would draw it.
std::vector<Point> ring(double radius) {
    std::vector<Point> points;
    for (int step = 0; step <= 40; ++step) {
        const double angle = 2 * M_PI * step / 38;
        const double here = radius + 3 * std::sin(3 * angle);
        points.push_back({here * std::cos(angle) - radius, here * std::sin(angle)});
    }
    return points;
}

std::vector<Shape> sketch() {
    return {
        Shape::drawn("rectangle", "stage", {90, 120}, {{0, 0}, {260, 150}}, 0x2F5D7C),
        Shape::drawn("text", "stage-name", {150, 175}, {{0, 0}, {160, 40}}, 0x2F5D7C, "The stage"),
        Shape::drawn("ellipse", "table", {500, 140}, {{0, 0}, {170, 110}}, 0x3F6B45),
        Shape::drawn("text", "table-name", {530, 180}, {{0, 0}, {120, 40}}, 0x3F6B45, "Coffee"),
        Shape::drawn("line", "way", {355, 200}, {{0, 0}, {140, 0}}, 0xA9A6A0),
        Shape::drawn("marker", "here", {150, 205}, {{0, 0}, {125, 2}}, 0xE0B030),
        Shape::drawn("pen", "ring", {690, 195}, ring(105), 0xC9432F),
        Shape::drawn("text", "question", {130, 400}, {{0, 0}, {460, 80}}, 0xC9432F,
                     "Is there room for forty people?\nIf not, we open the terrace."),
    };
}

} // namespace

Materials::Materials(Room &room)
    : m_room(room),
      m_areas{
          {.type = Area::LINKED_VIDEO, .id = "film", .name = "Last year's film", .resource = "film"},
          {.type = Area::DESKTOP, .id = "desktop", .userId = "samuel"},
          {.type = Area::VIDEO, .id = "video", .name = "A day at the harbour", .resource = "harbour"},
          {.type = Area::BANNER, .id = "banner", .resource = "poster", .link = "https://example.org/autumn"},
          {.type = Area::DOCUMENT, .id = "picture", .resource = "plan"},
          {.type = Area::DOCUMENT, .id = "presentation", .resource = "figures"},
          {.type = Area::DOCUMENT, .id = "document", .resource = "programme"},
          {.type = Area::WHITEBOARD, .id = "whiteboard", .blocks = {Block::page(0, "sketches", sketch())}},
      } {
    add({.id = "plan", .name = "Plan", .type = "image", .fileName = "plan.png"}, slide(4));
    add({.id = "poster", .name = "Autumn meeting", .type = "image", .fileName = "poster.png"}, slide(2));
    add({.id = "figures",
         .name = "The year in figures",
         .type = "presentationImagesRaw",
         .fileName = "figures.pptx"},
        presentation(5));
    add({.id = "programme", .name = "Programme", .type = "document", .fileName = "programme.docx"},
        document({{"Programme", "", "10:00   Welcome", "10:15   The year in figures",
                   "11:00   Coffee on the terrace", "11:30   Questions from the room",
                   "12:00   When do we meet next?", "", "Whoever cannot come follows the meeting from home:",
                   "the link is in the invitation, and the room opens at half past nine."},
                  {"What we have to decide", "", "1.  Whether we meet in spring, too",
                   "2.  Who keeps the minutes", "3.  What becomes of the old chairs"},
                  {"How to find us", "", "Tram 4 to the harbour, then along the water (ten minutes).",
                   "With a car: there is no place to park. Really."}}));
    add({.id = "minutes",
         .name = "Протокол прошлой встречи",
         .type = "document",
         .fileName = "протокол.docx"},
        document({{"Last time"}}), false);
    add({.id = "harbour", .name = "A day at the harbour", .type = "video", .fileName = "harbour.mp4"}, {});
    const QString film = "https://www.youtube.com/watch?v=practice-01";
    room.resources.add({.id = "film",
                        .convertStatus = "converted",
                        .isShared = true,
                        .name = "Last year's film",
                        .path = film,
                        .originalPath = film,
                        .type = "url",
                        .userId = "boris",
                        .userName = "Boris Klein"});
    for (const Area &area : m_areas)
        room.share.add(area);
}

void Materials::add(Resource resource, const QByteArray &content, bool isConverted) {
    resource.isConvertible = true;
    resource.convertStatus = isConverted ? "converted" : "notConverted";
    resource.isShared = isConverted;
    resource.path = "files/" + resource.id;
    resource.originalPath = resource.path + "?original=true";
    resource.size = int(content.size());
    resource.userId = "anna";
    resource.userName = "Anna Lindholm";
    m_room.portal.files['/' + resource.path] = {.body = content, .type = "application/octet-stream"};
    m_room.resources.add(resource);
}

void Materials::show(const QString &text) {
    const auto isMeant = [&](const Area &area) { return text.contains(area.id, Qt::CaseInsensitive); };
    const auto area = std::ranges::find_if(m_areas, isMeant);
    if (area == m_areas.end())
        return;
    if (m_room.share.find(area->id))
        m_room.share.select(area->id);
    else
        m_room.share.add(*area);
    if (area->type == Area::VIDEO || area->type == Area::LINKED_VIDEO)
        m_room.share.play(area->id);
}

} // namespace palvant::room
