/*
 * Builds an archive from a room, a film and a long list of calls, opens it in the desktop client,
 * and prints the size, the times and the memory. The archive is written before the client's window
 * exists, so making it counts towards no time. After that, the program asks for something and lets
 * events run until the state shows that it has happened. Opening, playing and jumping use the same
 * shell one after the other, so each step needs the one before it.
 */
#include "Measure.h"
#include "Setting.h"
#include "core/connection/RecordConnectionManager.h"
#include "core/events/SystemEvent.h"
#include "desktop/Main.h"
#include "modules/Modules.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "support/Film.h"
#include "support/Tape.h"

// Replays a recording of two hours, with 200,000 calls and a film. Measures how long it takes until the
// replay shows, how long a jump to another time takes, and how much memory the replay takes.

using namespace palvant;

static constexpr double hour = 3'600'000;
static constexpr int calls = 200'000;

// The condition is checked again after each round of events. What makes it true must therefore
// come with an event, and there is no time limit.
static void waitUntil(const std::function<bool()> &condition) {
    while (!condition())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::OFFLINE_REPLAY);
    room::Room room;
    room.usersList.add({.id = "7", .name = "Ann"});
    room.conference.broadcast("7", true, true);
    room.share.add({.type = room::Area::WHITEBOARD, .id = "b", .blocks = {room::Block::page(0, "l")}});
    test::Tape tape(room);
    test::makeFilm(setting.storage.filePath("film.flv"),
                   "-f lavfi -i testsrc=s=640x480:r=15 -t 600 -g 30 -c:v flv1");
    QFile film(setting.storage.filePath("film.flv"));
    film.open(QFile::ReadOnly);
    tape.call("record", "createStream", {"stream$7", "film.flv"});
    tape.call("record", "playStream", {"stream$7", 0});
    // The film lasts 600 seconds, so it fills only the first ten minutes of this time.
    tape.recording.duration = 2 * hour;
    // Most calls of a long meeting move the pointer. Some of them are chat messages.
    for (int i = 0; i < calls; ++i) {
        // The calls are 36 ms apart: 7,200,000 / 200,000. The last one is at 7,199,964 ms, just
        // before the end.
        const double time = 2 * hour * i / calls;
        QVariantList call{"share", "setPointer",
                          QVariant(QVariantList{i % 600 * 1., i % 400 * 1., true, "7", "b"})};
        if (i % 50 == 0)
            call = {"chat", "addMessages",
                    room::values(std::vector{room::Message{.id = QString::number(i),
                                                           .chatId = room::Chat::EVERYBODY,
                                                           .text = "Message " + QString::number(i),
                                                           .userId = "7",
                                                           .userName = "Ann"}})};
        tape.recording.calls.append({time, call});
    }
    const QString archive = tape.write({{"film.flv", film.readAll()}});
    std::printf("%lld MB\n", QFileInfo(archive).size() >> 20);

    RecordConnectionManager channel;
    const Modules modules;
    desktop::Main shell;
    shell.window().resize(1280, 800);
    shell.window().show();
    const auto &model = *modules.recordPlayback.model();
    // Taken with the window already shown and the tape still in memory, so neither counts as
    // memory of the replay.
    const double before = benchmark::held();
    QElapsedTimer clock;
    clock.start();
    shell.invoke({archive});
    waitUntil([&] { return model.controlEnabled(); });
    std::printf("opened after %lld ms\n", clock.elapsed());
    PVAPI::playRecordPlayback();
    const auto hasPicture = [&] {
        const auto &places = modules.conference.model()->translationWindowsList;
        const auto stream = places.isEmpty() ? nullptr : places.first()->netStream();
        return stream && stream->film() && !stream->film()->frame().isNull();
    };
    waitUntil(hasPicture);
    // The clock still runs from the opening, so this time includes the one printed before.
    std::printf("first picture after %lld ms, %.1f MB held\n", clock.elapsed(),
                (benchmark::held() - before) / 1e6);

    // A jump forward, one to the last second, and one back. The second is at 119.98 minutes, which
    // is printed as 120.
    for (const double time : {hour, 2 * hour - 1000, hour}) {
        clock.start();
        PVAPI::playSinceTime(time);
        waitUntil([&] { return !modules.recordPlayback.controller()->isSought(); });
        std::printf("to %.0f minutes: %lld ms, %.1f MB held\n", time / 60'000, clock.elapsed(),
                    (benchmark::held() - before) / 1e6);
    }
}
