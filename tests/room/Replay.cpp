#include "room/Replay.h"

#include "room/Company.h"
#include "room/Pictures.h"
#include "support/Tape.h"

namespace palvant::room {

namespace {

constexpr int SECONDS = 180;
constexpr int POLL_ENDS = 15; // the window of the poll closes
constexpr int FILM_BEGINS = 80;
constexpr int FILM_ENDS = 140;

// The participants on air, in the order of their portraits.
const QStringList PERFORMERS{"anna", "boris"};

// What happens to the shared content, and in which second.
const QMap<int, std::function<void(Share &)>> SHOWN{
    {20, [](Share &share) { share.select("presentation"); }},
    {35, [](Share &share) { share.turnTo("presentation", 1); }},
    {50, [](Share &share) { share.turnTo("presentation", 2); }},
    {70, [](Share &share) { share.select("whiteboard"); }},
    {FILM_BEGINS,
     [](Share &share) {
         share.select("video");
         share.play("video");
     }},
    {FILM_ENDS, [](Share &share) { share.select("document"); }},
};

test::Recording record(Room &stage) {
    stage.personalData.wantsProfile = true; // then the recorder doesn't become a participant
    Company company(stage);
    test::Tape tape(stage);
    for (const QString &userId : PERFORMERS)
        tape.call("record", "createStream", {"stream$" + userId, userId + ".flv"});
    for (int second = 5; second < SECONDS; second += 5) {
        tape.at(second * 1000);
        company.act();
        if (const auto show = SHOWN.value(second))
            show(stage.share);
        if (second == POLL_ENDS) {
            tape.call("controlPanel", "removeViews", {QVariant(QVariantList{"w5"})});
        } else if (second == FILM_BEGINS) {
            tape.call("record", "createStream", {"videovideo", "harbour.mp4"});
            tape.call("record", "playStream", {"videovideo", 0});
        } else if (second == FILM_ENDS) {
            tape.call("record", "closeStream", {"videovideo"});
            tape.call("share", "finishVideo", {"video"});
        }
    }
    tape.at(SECONDS * 1000);
    tape.recording.duration = SECONDS * 1000;
    return tape.recording;
}

} // namespace

Replay::Replay(Room &room) {
    Room stage;
    room.record.offer(record(stage));
    for (const auto &[path, file] : stage.portal.files.asKeyValueRange())
        room.portal.files[path] = file;
    const auto time = [&room] { return room.record.time(); };
    for (int i = 0; i < PERFORMERS.size(); ++i)
        m_streams.push_back(
            std::make_unique<Performer>(room, PERFORMERS[i], QImage::fromData(portrait(i)), i == 0, time));
    const auto place = [time]() -> std::optional<double> {
        const double now = time() - FILM_BEGINS * 1000;
        return now >= 0 && now < (FILM_ENDS - FILM_BEGINS) * 1000 ? std::optional(now) : std::nullopt;
    };
    m_streams.push_back(std::make_unique<Film>(room, *stage.share.find("video"), place));
}

} // namespace palvant::room
