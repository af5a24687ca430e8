#include "room/Company.h"

#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Stream.h"
#include "support/Suite.h"

using namespace palvant;
using namespace palvant::room;

namespace {

// A client without modules. It signs in, sends what the test tells it to, and keeps the calls that it gets.
class Guest {
public:
    explicit Guest(Room &room, const QString &password = "") : m_room(room) {
        QObject::connect(&line, &rtmp::Connection::reported,
                         [this](const rtmp::Status &status) { codes.append(status.code.section('.', -1)); });
        line.setClient([this](const QString &, const QVariantList &arguments) {
            calls.append(arguments.value(0).toString() + '.' + arguments.value(1).toString());
            last = arguments.mid(2);
            return QVariant();
        });
        const QVariantList values{"", "", "", "", true, password, "", "en", "android#4.6.12.181"};
        line.open(room.address() + room.roomName, {QVariant(QVariantList{QVariant(values)})});
        room.waitUntil([this] { return !codes.isEmpty(); });
    }

    QVariant ask(const QString &command, const QVariantList &arguments = {}) {
        std::optional<QVariant> answer;
        line.call(
            "main.call", {command, arguments}, [&](const QVariant &value) { answer = value; },
            [&](const QVariant &error) { answer = "failed: " + error.toString(); });
        m_room.waitUntil([&] { return answer.has_value(); });
        return answer.value_or("no answer");
    }

    QStringList codes;
    QStringList calls;
    QVariantList last;
    rtmp::Connection line;

private:
    Room &m_room;
};

QVariant message(const QString &chat, const QString &text) {
    return QVariantList{"", false, chat, text, "5000268", "16777215", "0", "", ""};
}

} // namespace

class RoomTest : public QObject {
    Q_OBJECT

private slots:
    void answersFirstRequests() {
        const std::vector<std::pair<QString, QVariantList>> requests{
            {"authorization.getSettingsParameter", {"blockGuests"}},
            {"authorization.getSettingsParameter", {"blockUsers"}},
            {"personalData.getUserId", {}},
            {"personalData.showProfile", {}},
            {"personalData.getPersonalData", {}},
            {"controlPanel.getViewSettings", {}},
            {"controlPanel.getUserLayouts", {}},
            {"controlPanel.getSettingsParameter", {"asynchronization"}},
            {"usersList.getUsersList", {}},
            {"usersList.isOpenPresenceCheckWindow", {}},
            {"permissions.getRoles", {}},
            {"permissions.getOwnPermissions", {}},
            {"chat.getClientChats", {}},
            {"chat.getPublicChats", {}},
            {"chat.getChatsSettings", {}},
            {"conference.getTranslationWindows", {}},
            {"conference.getConferenceSettings", {}},
            {"conference.getSettingsParameter", {"movedUp"}},
            {"conference.getTranslationSettings", {}},
            {"record.getSettingsParameter", {"record"}},
            {"share.getSharedWindows", {}},
            {"resources.getResourcesList", {}},
            {"resources.getResourceFileLimitations", {}},
            {"resources.getSettingsParameter", {"allowUpload"}},
            {"polls.getPolls", {}},
            {"polls.getAnswers", {}},
        };
        Room room;
        const Company company(room);
        Guest guest(room);
        for (const auto &[command, arguments] : requests)
            QVERIFY2(guest.ask(command, arguments).isValid(), qPrintable(command));
        QCOMPARE(room.commands().size(), qsizetype(requests.size()));
        QCOMPARE(room.complaints(), QStringList());
    }

    void peopleObeyTheirHost() {
        Room room;
        const Company company(room);
        Guest host(room);
        const auto devicesOf = [&room](const QString &id) {
            return room.usersList.find(id)->audio + ' ' + room.usersList.find(id)->video;
        };
        QCOMPARE(devicesOf("anna"), "on on");
        host.ask("conference.stopUserMicrophone", {"anna"});
        host.ask("conference.startUserMicrophone", {"samuel"});
        QTRY_COMPARE(devicesOf("anna"), "off on");
        QTRY_COMPARE(devicesOf("samuel"), "on off");
        host.ask("conference.stopUserMicrophone", {"samuel"});
        QTRY_COMPARE(devicesOf("samuel"), "off off");
        QCOMPARE(room.complaints(), QStringList());
    }

    void whomAHostRemovesStaysAway() {
        Room room;
        Company company(room);
        Guest host(room);
        for (const char *id : {"anna", "mei", "samuel"})
            host.ask("usersList.lockUser", {id});
        for (int i = 0; i < 20; ++i)
            company.act();
        QCOMPARE(room.usersList.people().size(), 3u); // Boris, Olga and the host
        QCOMPARE(room.complaints(), QStringList());
    }

    void knowsTheFilmsThatClientsShare() {
        Room room;
        Guest host(room);
        const Area asked{.type = Area::VIDEO, .id = "film", .width = 0, .height = 0, .duration = 0};
        host.ask("share.createNewArea", {values(asked)});
        const Area *film = room.share.find("film");
        QVERIFY(film->width > 0 && film->height > 0 && film->duration > 0);
    }

    void refusesSignIns() {
        Room room;
        room.authorization.setPassword("sesame");
        Guest wrong(room, "simsalabim");
        QCOMPARE(wrong.codes, QStringList{"Rejected"});
        QCOMPARE(wrong.calls, QStringList{"authorization.authError"});
        QCOMPARE(wrong.last, (QVariantList{true, "webinar_wrong_password"}));
        room.refusal = {"wrong_dates", {"Monday", "Tuesday"}};
        QCOMPARE(Guest(room, "sesame").last, (QVariantList{true, "wrong_dates", "Monday", "Tuesday"}));
        room.refusal.reset();
        QCOMPARE(Guest(room, "sesame").codes, QStringList{"Success"});
    }

    void carriesAConversation() {
        Room room;
        Guest first(room);
        Guest second(room);
        Guest third(room);
        QCOMPARE(room.usersList.people().size(), 3u);
        QTRY_COMPARE(first.calls, QStringList(3, "usersList.addUsers"));
        first.ask("chat.chatSay", {message(Chat::EVERYBODY, "Hello")});
        for (Guest *guest : {&first, &second, &third}) {
            QTRY_COMPARE(guest->calls.value(guest->calls.size() - 1), "chat.addMessages");
            QCOMPARE(guest->last.value(0).toList().value(4), "Hello");
            guest->calls.clear();
        }
        first.ask("chat.addPrivateMessage", {message("", "Between us"), "guest2"});
        QTRY_COMPARE(first.calls, QStringList{"chat.addMessages"});
        QTRY_COMPARE(second.calls, QStringList{"chat.addMessages"});
        third.ask("chat.getClientChats");
        QCOMPARE(third.calls, QStringList());
        QCOMPARE(room.complaints(), QStringList());
    }

    // A drawing goes to everybody but the participant who draws, who sees it already. The pointer goes to
    // all.
    void relaysDrawings() {
        Room room;
        room.share.add({.type = Area::WHITEBOARD, .id = "board", .blocks = {Block::page(0, "layer")}});
        Guest first(room);
        Guest second(room);
        first.ask("share.getSharedWindows");
        first.calls.clear();
        second.calls.clear();
        const QVariant shape = values(Shape::drawn("text", "one", {1, 2}, {{0, 0}, {30, 15}}, 0, "Hello"));
        QCOMPARE(first.ask("share.addShape", {"layer", shape}), true);
        QTRY_COMPARE(second.calls, QStringList("share.addShape"));
        QCOMPARE(second.last, (QVariantList{"layer", shape}));
        second.ask("share.setPointer", {values(Pointer{.x = 0.5, .areaId = "board"})});
        QTRY_COMPARE(first.calls, QStringList("share.setPointer"));
        const QVariantList windows = Guest(room).ask("share.getSharedWindows").toList();
        QVERIFY(windows.contains("Hello") && windows.contains(0.5));
        QCOMPARE(room.complaints(), QStringList());
    }

    // A client that begins to play later first gets the settings of the decoder, and then pictures from the
    // next key frame on.
    void relaysStreams() {
        Room room;
        Guest speaker(room);
        Guest listener(room);
        rtmp::Stream camera(&speaker.line);
        camera.publish("stream$guest1");
        const QByteArray settings = QByteArray::fromHex("1700000000ff");
        const QByteArray whole = QByteArray::fromHex("1701000000aa");
        const QByteArray change = QByteArray::fromHex("2701000000bb");
        for (const QByteArray &frame : {settings, whole, change})
            camera.send(rtmp::MessageType::Video, 0, frame);
        QVERIFY(room.waitUntil([&] { return room.streams.published() == QStringList{"stream$guest1"}; }));
        speaker.ask("personalData.getUserId"); // by now the server has had the frames, too

        rtmp::Stream picture(&listener.line);
        QList<QByteArray> seen;
        QStringList reports;
        connect(&picture, &rtmp::Stream::received, this,
                [&](const rtmp::Message &message) { seen.append(message.body); });
        connect(&picture, &rtmp::Stream::reported, this,
                [&](const rtmp::Status &status) { reports.append(status.code.section('.', -1)); });
        picture.play("stream$guest1");
        QTRY_COMPARE(seen, QList{settings});
        for (const QByteArray &frame : {change, whole, change})
            camera.send(rtmp::MessageType::Video, 40, frame);
        QTRY_COMPARE(seen, (QList{settings, whole, change}));
        speaker.line.close();
        QTRY_COMPARE(reports, (QStringList{"Reset", "Start", "UnpublishNotify"}));
        QCOMPARE(room.streams.published(), QStringList());
    }

    void answersAsTheTestTellsIt() {
        Room room;
        Guest guest(room);
        room.answer("personalData.getUserId", "42");
        QCOMPARE(guest.ask("personalData.getUserId"), "42");
        room.fail("personalData.getUserId", "out of order");
        QCOMPARE(guest.ask("personalData.getUserId"), "failed: out of order");
        room.hold("chat.getClientChats");
        connect(
            &room, &Room::commanded, &room, [&] { room.release("chat.getClientChats"); },
            Qt::QueuedConnection);
        QCOMPARE(guest.ask("chat.getClientChats").toList().value(0), 1);
        QCOMPARE(room.waitFor("personalData.getUserId").name, "personalData.getUserId");
        QCOMPARE(room.complaints(), QStringList());

        QCOMPARE(guest.ask("chat.chatSays"), QVariant());
        QCOMPARE(guest.ask("chat.chatSay", {QVariant(QVariantList{"", false})}), QVariant());
        guest.ask("chat.logOnServer", {"[MOBILE_ERROR] chat.addMessages: ..."});
        QCOMPARE(room.complaints(),
                 (QStringList{"Unknown command chat.chatSays", "chat.chatSay: a text is missing",
                              "[MOBILE_ERROR] chat.addMessages: ..."}));
    }
};

PALVANT_SUITE(RoomTest)
#include "RoomTest.moc"
