#include "room/Replay.h"

#include "room/Company.h"
#include "room/Pictures.h"
#include "support/Tape.h"

namespace palvant::room {

namespace {

constexpr int SECONDS = 180;

// Who is on air, in the order of their portraits.
const QStringList PERFORMERS{"anna", "boris"};

// What is shown, by the second.
const QMap<int, std::function<void(Share &)>> SHOWN{
    {20, [](Share &share) { share.select("presentation"); }},
    {35, [](Share &share) { share.turnTo("presentation", 1); }},
    {50, [](Share &share) { share.turnTo("presentation", 2); }},
    {70, [](Share &share) { share.select("whiteboard"); }},
    {120, [](Share &share) { share.select("document"); }},
};

test::Recording record(Room &stage) {
    stage.personalData.wantsProfile = true; // so the recorder is no participant
    Company company(stage);
    test::Tape tape(stage);
    for (const QString &userId : PERFORMERS)
        tape.call("record", "createStream", {"stream$" + userId, userId + ".flv"});
    for (int second = 5; second < SECONDS; second += 5) {
        tape.at(second * 1000);
        company.act();
        if (const auto show = SHOWN.value(second))
            show(stage.share);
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
    for (int i = 0; i < PERFORMERS.size(); ++i)
        m_performers.push_back(std::make_unique<Performer>(room, PERFORMERS[i], QImage::fromData(portrait(i)),
                                                           i == 0, [&room] { return room.record.time(); }));
}

} // namespace palvant::room
