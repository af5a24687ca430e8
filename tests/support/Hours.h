#pragma once

#include "modules/userslist/UsersListFacade.h"
#include "room/Room.h"
#include "support/Documents.h"
#include "support/Wait.h"

#include <atomic>

QT_BEGIN_NAMESPACE
extern quintptr Q_CORE_EXPORT qtHookData[]; // for tools that watch a program's objects
QT_END_NAMESPACE

// Repeats what happens again and again in a long meeting, and checks that no objects are left over.
namespace palvant::test {

class Hours {
public:
    // Make this object before the program enters the room.
    explicit Hours(room::Room &room) : m_room(room) {
        room.usersList.add({.id = "clock", .name = "0"});
        room.portal.files["/files/plan"] = {.body = pictureFile({40, 30}, Qt::red),
                                            .type = "application/octet-stream"};
        room.resources.add({.id = "plan",
                            .convertStatus = "converted",
                            .name = "Plan",
                            .path = "files/plan",
                            .type = "image"});
        constexpr int made = 3, gone = 4; // the places in qtHookData for these two functions
        qtHookData[made] = quintptr(+[](QObject *) { ++s_objects; });
        qtHookData[gone] = quintptr(+[](QObject *) { --s_objects; });
    }
    ~Hours() { std::fill_n(qtHookData + 3, 2, 0); }
    Q_DISABLE_COPY_MOVE(Hours)

    void pass() {
        using room::Area;
        const auto area = [this](const char *name, const Area &area) {
            repeat(
                name, [&] { m_room.share.add(area); }, [&] { m_room.share.remove(area.id); });
        };
        repeat(
            "a participant", [this] { m_room.usersList.add({.id = "ann", .name = "Ann"}); },
            [this] { m_room.usersList.remove("ann"); });
        repeat(
            "a broadcast", [this] { m_room.conference.broadcast("clock", true, true); },
            [this] { m_room.conference.broadcast("clock", false, false); });
        repeat(
            "a window",
            [this] { m_room.controlPanel.open({.name = "pollWindow", .uid = "w", .modelId = "p"}); },
            [this] { m_room.controlPanel.close("p"); });
        area("a whiteboard", {.type = Area::WHITEBOARD, .id = "a"});
        area("a document", {.type = Area::DOCUMENT, .id = "a", .resource = "plan"});
        area("a banner", {.type = Area::BANNER, .id = "a", .resource = "plan", .text = "Hello"});
        area("a video", {.type = Area::VIDEO, .id = "a", .resource = "plan", .isPlaying = true});
        area("a desktop", {.type = Area::DESKTOP, .id = "a", .userId = "clock"});
    }

private:
    static constexpr int times = 20;

    void repeat(const char *what, const std::function<void()> &come, const std::function<void()> &go) {
        const auto happen = [&](int count) {
            for (; count > 0 && !QTest::currentTestFailed(); --count) {
                come();
                tick();
                go();
                tick();
            }
        };
        happen(3); // objects that are made only the first time may stay
        const int before = objectsAtRest();
        happen(times);
        int after = 0; // a view can stay for a while, until the next one is shown
        QVERIFY2(waitFor([&] { return (after = s_objects) < before + times / 2; }),
                 qPrintable(QString("%1: %2 objects, then %3").arg(what).arg(before).arg(after)));
    }

    // Waits until the program has received everything that was sent before.
    void tick() {
        const QString now = QString::number(++m_time);
        m_room.usersList.change("clock", [&](room::Person &clock) { clock.name = now; });
        QTRY_COMPARE(ModelsFacade::getUserById("clock")->name(), now);
    }

    static int objectsAtRest() {
        int count = -1;
        const bool rests = waitFor([&] {
            QTest::qWait(100);
            return std::exchange(count, s_objects.load()) == s_objects;
        });
        return rests ? count : s_objects.load();
    }

    room::Room &m_room;
    int m_time = 0;
    static inline std::atomic<int> s_objects; // in all threads, since the first Hours was made
};

} // namespace palvant::test
