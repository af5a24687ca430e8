#include "room/Companion.h"
#include "core/Const.h"
#include "core/PlayerType.h"
#include "lib/clock/Clock.h"
#include "lib/store/Cookies.h"
#include "modules/ShareClient.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/companion/Bridge.h"
#include "modules/share/model/DesktopShareArea.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/RichText.h"
#include "support/Fuzz.h"
#include "support/LogLines.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QDesktopServices>

using namespace palvant;
using namespace palvant::share;
using Framing = MessageReader::Framing;
using Client = test::ShareClient;
using room::Area;
using room::Room;
using Stub = room::Companion;

namespace {

QByteArray object(const QString &className, const QVariantMap &members) {
    return amf::write3(amf::TypedObject{className, members});
}

QByteArray object(const MessagePointer &message) {
    return amf::write3(message->toObject());
}

QByteArray framed(Framing framing, const QByteArray &objects) {
    static const Stub older(Stub::Older), newer(Stub::Newer);
    return (framing == Framing::Count ? older : newer).framed(objects);
}

// The type and the id of each message.
QStringList told(const std::vector<MessagePointer> &messages) {
    QStringList all;
    for (const MessagePointer &message : messages)
        all += message->type + ' ' + message->uid;
    return all;
}

MessagePointer randomMessage(std::mt19937 &random) {
    MessagePointer message;
    switch (random() % 4) {
    case 0:
        message = std::make_shared<StatusMessage>();
        break;
    case 1:
        message = std::make_shared<ConfirmMessage>();
        break;
    default:
        message = std::make_shared<Message>("note");
        message->data =
            QString(random() % (random() % 2 ? 300 : 20), QChar(char16_t(0x0a + random() % 0x400)));
    }
    return message;
}

} // namespace

// A participant at a computer with a companion. Time passes only when the clock is stepped.
struct Sharer final : QObject {
    Q_OBJECT
public:
    Sharer(Client &client, const QString &version)
        : client(client), companion(std::make_unique<Stub>(version == "0" ? Stub::Older : Stub::Newer)) {
        client.share.controller()->ownDesktop.changeUserDesktopVersion(version);
        for (quint16 &port : Bridge::getInstance().settings.ports)
            port = companion->port();
        QDesktopServices::setUrlHandler("deskvane", this, "open");
    }
    ~Sharer() override { QDesktopServices::unsetUrlHandler("deskvane"); }

    // Starts the sharing, and waits for the first try.
    void begin(const QString &windowId = {}, const QString &areaId = {}) {
        log.lines.clear();
        PVAPI::shareDesktopStart(windowId, areaId);
        QTRY_VERIFY(log.lines.contains("Connecting to drostel. Try 1"));
    }
    // Steps from one try to the next, and gives the companion a moment to answer each of them.
    bool tryUntil(const std::function<bool()> &isDone) {
        for (int tries = 0; tries < 50 && !isDone(); ++tries) {
            clock.step(1500);
            (void)QTest::qWaitFor(isDone, 100);
        }
        return isDone();
    }
    // Goes on until the companion has answered, and the tries have ended.
    void share() {
        QVERIFY(
            tryUntil([this] { return client.model.translatingDesktop && !client.model.checkingDesktop; }));
    }
    // The area that shows the participant's desktop, or a null pointer.
    std::shared_ptr<DesktopShareArea> area() const {
        for (const auto &desktop : client.model.areas<DesktopShareArea>()) {
            if (desktop->userId == ModelsFacade::getOwnUserId())
                return desktop;
        }
        return nullptr;
    }
    // Lists what has happened, with the number of the try at which it was.
    QString steps() const {
        QStringList steps;
        QString at;
        for (const QString &line : log.lines) {
            if (line.startsWith("Connecting to drostel."))
                at = line.section(' ', -1);
            else if (!at.isEmpty() && line.contains("Starting appl"))
                steps += at + " start";
            else if (!at.isEmpty() && line.startsWith("Downloading"))
                steps += at + " download";
            else if (!at.isEmpty() && line == "Trying to disconnect")
                steps += at + " close";
        }
        return steps.join(", ");
    }

    Client &client;
    std::unique_ptr<Stub> companion;
    SteppedClock clock;
    test::LogLines log;
    int opened = 0;

public slots:
    void open(const QUrl &link) { opened += link.toString() == "deskvane://desktop"; }
};

// The companion is the program that sends the screen: how it is started, and what it and the client say.
class CompanionTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void init() {
        Bridge::getInstance().settings = {};
        PlayerType::setType(PlayerType::WEB);
        PlayerType::setRuntime({.system = "Windows 11"});
    }
    void cleanup() {
        Bridge::getInstance().disconnectFromCompanion();
        PlayerType::setRuntime({});
        PlayerType::setType(PlayerType::MOBILE);
    }

    void framesMayBeCutAnywhere_data() {
        QTest::addColumn<Framing>("framing");
        QTest::newRow("older") << Framing::Count;
        QTest::newRow("newer") << Framing::Length;
    }
    void framesMayBeCutAnywhere() {
        QFETCH(Framing, framing);
        const auto one = std::make_shared<ConfirmMessage>(), other = std::make_shared<ConfirmMessage>();
        const auto status = std::make_shared<StatusMessage>();
        const QByteArray bytes =
            framed(framing, object(one) + object(other)) + framed(framing, object(status));
        const QStringList expected = told({one, other, status});
        for (qsizetype cut = 0; cut <= bytes.size(); ++cut) {
            MessageReader reader(framing);
            QCOMPARE(told(reader.read(bytes.left(cut))) + told(reader.read(bytes.mid(cut))), expected);
        }
        MessageReader reader(framing);
        QStringList all;
        for (const char byte : bytes)
            all += told(reader.read(QByteArray(1, byte)));
        QCOMPARE(all, expected);
    }

    void manyMessages_data() { framesMayBeCutAnywhere_data(); }
    void manyMessages() {
        QFETCH(Framing, framing);
        std::mt19937 random(7);
        MessageReader reader(framing);
        QByteArray bytes;
        QStringList expected, all;
        for (int i = 0; i < 50'000; ++i) {
            const MessagePointer message = randomMessage(random);
            expected += told({message});
            bytes += framed(framing, object(message));
            const qsizetype sent = random() % 3 ? bytes.size() : random() % bytes.size();
            all += told(reader.read(bytes.left(sent)));
            bytes.remove(0, sent);
        }
        all += told(reader.read(bytes));
        QCOMPARE(all.size(), expected.size());
        QVERIFY(all == expected);
    }

    void damagedBytes_data() { framesMayBeCutAnywhere_data(); }
    void damagedBytes() {
        QFETCH(Framing, framing);
        const QByteArray message = framed(framing, object(std::make_shared<StatusMessage>()));
        test::Fuzz fuzz({message, message + message});
        fuzz.allocatedAlways = 64 << 10;
        fuzz.allocatedPerByte = 4 << 10;
        fuzz.run(20'000, [&](const QByteArray &bytes) {
            MessageReader reader(framing);
            try {
                reader.read(bytes);
            } catch (const ArgumentError &) {
            }
        });
    }

    void whatCountsAsAMessage() {
        const QByteArray confirm =
            object("drostel.messages.ConfirmMessage", {{"type", "confirm"}, {"uid", "a"}});
        const QByteArray unknown = object("", {{"type", "x"}, {"uid", "b"}, {"data", 7}, {"more", true}});
        const QByteArray nameless = object("", {{"type", "translationStatus"}, {"uid", "c"}, {"isOn", true}});
        const QByteArray broken("\x0a\x0b\x01\x03x\x7f\x01", 7);
        const struct {
            QByteArray objects;
            QStringList older, newer;
        } rows[]{
            {confirm + nameless, {"confirm a", "translationStatus c"}, {"confirm a", "translationStatus c"}},
            {confirm + unknown + confirm, {"confirm a"}, {"confirm a"}},
            {unknown + confirm, {}, {"x b", "confirm a"}},
            {broken, {"deserializeError"}, {"deserializeError"}},
        };
        for (const Framing framing : {Framing::Count, Framing::Length}) {
            for (const auto &row : rows) {
                MessageReader reader(framing);
                QStringList all = told(reader.read(framed(framing, row.objects)));
                if (!all.isEmpty() && all[0].startsWith("deserializeError"))
                    all[0] = "deserializeError";
                QCOMPARE(all, framing == Framing::Count ? row.older : row.newer);
                // The reader goes on with the next message.
                QCOMPARE(told(reader.read(framed(framing, confirm))), QStringList{"confirm a"});
            }
        }
        MessageReader reader(Framing::Length);
        const auto messages = reader.read(framed(Framing::Length, nameless + unknown));
        QVERIFY(std::dynamic_pointer_cast<StatusMessage>(messages.at(0))->isOn);
        for (const char *length : {"00000000", "ffffffff", "01000001"})
            QVERIFY_EXCEPTION_THROWN(MessageReader(Framing::Length).read(QByteArray::fromHex(length)),
                                     ArgumentError);
        MessageReader endless(Framing::Count);
        const QByteArray piece(1 << 20, 'x');
        endless.read(QByteArray::fromHex("800a0b01") + QByteArray::fromHex("0378"
                                                                           "0c"
                                                                           "ffffffff"));
        for (int i = 0; i < 15; ++i)
            endless.read(piece);
        QVERIFY_EXCEPTION_THROWN(endless.read(piece), ArgumentError);
    }

    void settingsFile() {
        const QTemporaryDir folder;
        const auto read = [&](const QByteArray &text) {
            QFile file(folder.filePath("settings.xml"));
            (void)file.open(QFile::WriteOnly);
            file.write(text);
            file.close();
            Bridge::Settings settings;
            settings.read(file.fileName());
            return QString("%1 %2 %3")
                .arg(settings.ports[Bridge::Companion::Newer])
                .arg(settings.host)
                .arg(settings.autoConnect);
        };
        QCOMPARE(read("<c><entry key='port'>99</entry><entry key='autoConnect'>True</entry></c>"),
                 "99 127.0.0.1 0");
        QCOMPARE(read("<c><entry key='hostname'>localhost</entry><entry key='port'/></c>"),
                 "12346 localhost 1");
        QCOMPARE(read("<c><entry key='hostname'>198.51.100.1</entry></c>"), "12346 127.0.0.1 1");
        QCOMPARE(read("<c><entry key='port'>99</entry>"), "12346 127.0.0.1 1");
    }

    void answersFindTheirQuestion() {
        Stub companion(Stub::Newer);
        companion.answer = Stub::Nothing;
        Bridge &bridge = Bridge::getInstance();
        bridge.setCompanion(Bridge::Companion::Newer);
        bridge.settings.ports[Bridge::Companion::Newer] = companion.port();
        const auto question = std::make_shared<CheckMessage>();
        int answers = 0;
        QStringList heard;
        const auto ear = connect(&bridge, &Bridge::received, this,
                                 [&](const MessagePointer &message) { heard += message->type; });
        bridge.sendMessage(question, [&](const MessagePointer &) { ++answers; });
        QCOMPARE(heard, QStringList{"serializeError"}); // the message is lost, but opens the connection
        QTRY_VERIFY(bridge.isConnected());
        bridge.sendMessage(question);
        QTRY_COMPARE(companion.heard, QStringList{"check"});
        const QByteArray answer = companion.framed(object("", {{"type", "yes"}, {"uid", question->uid()}}));
        companion.write(answer + answer);
        QTRY_COMPARE(heard, QStringList({"serializeError", "yes", "yes"}));
        QCOMPARE(answers, 1);
        companion.write(QByteArray(8, '\xff'));
        QTRY_VERIFY(!bridge.isConnected());
        disconnect(ear);
    }

    // --- The start

    void tries_data() {
        QTest::addColumn<QString>("version");
        QTest::addColumn<bool>("isConnected"); // to a companion that stays silent
        QTest::addColumn<bool>("wasThere");    // whether it has answered in an earlier run
        QTest::addColumn<QString>("expected");
        QTest::newRow("older") << "0" << false << true << "3 start";
        QTest::newRow("newer") << "1" << false << false << "4 start, 10 close, 12 download, 20 close";
        QTest::newRow("newer, connected")
            << "1" << true << false << "8 start, 10 close, 12 download, 20 close";
        QTest::newRow("newer, known") << "1" << false << true << "4 start, 10 close, 20 close, 24 download";
    }
    void tries() {
        QFETCH(QString, version);
        QFETCH(bool, isConnected);
        QFETCH(bool, wasThere);
        Cookies::i().setCookies(Const::ROOM_COOKIES, "hasNewDesktop", wasThere);
        Room room;
        Client client(room);
        Sharer sharer(client, version);
        if (isConnected) {
            sharer.companion->answer = Stub::Nothing;
            Bridge::getInstance().setCompanion(Bridge::Companion::Newer);
            Bridge::getInstance().connectToCompanion();
            QTRY_VERIFY(Bridge::getInstance().isConnected());
        } else {
            sharer.companion.reset();
        }
        sharer.begin();
        sharer.clock.step(23.5 * 1500);
        QTEST(sharer.steps(), "expected");
        QCOMPARE(sharer.opened, version == "0" ? 0 : 1);
        QVERIFY(client.model.checkingDesktop);

        // After several starts and cancels, there is still only one series of tries.
        PVAPI::shareDesktopCancel();
        PVAPI::shareDesktopStart();
        PVAPI::shareDesktopCancel();
        sharer.begin();
        sharer.clock.step(1500);
        QCOMPARE(sharer.log.lines.filter("Try ").size(), 2);
        PVAPI::desktopStop();
        sharer.clock.step(15000);
        QCOMPARE(sharer.log.lines.filter("Try ").size(), 2);
    }

    void anOutdatedOneIsReplacedAtOnce() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        sharer.companion->answer = Stub::Outdated;
        sharer.begin();
        const QString outdated = "User has wrong version of desktop application!";
        QVERIFY(sharer.tryUntil([&] { return sharer.log.lines.contains(outdated); }));
        sharer.clock.step(1500);
        QCOMPARE(sharer.log.lines.filter("Downloading new desktop").size(), 1);
        sharer.clock.step(15 * 1500);
        QCOMPARE(sharer.log.lines.filter("Downloading new desktop").size(), 1);
    }

    void whereItCannotStart() {
        Room room;
        Client client(room);
        const auto says = [&](const QString &text) {
            QTRY_COMPARE(client.participant.boxes().size(), 1);
            AlertEX *box = client.participant.boxes().first();
            QCOMPARE(box->messageDisplay->toPlainText(), text);
            box->close();
            QVERIFY(!client.model.checkingDesktop);
        };
        PlayerType::setRuntime({.system = "Debian"});
        PVAPI::shareDesktopStart();
        says("You can share your desktop only from a computer with Windows.");
        PlayerType::setRuntime({.system = "Windows 11"});
        auto &signIn = *client.participant.modules.authorization.model();
        signIn.connectionURL = "rtmpt" + signIn.connectionURL->section(':', 1).prepend(':');
        PVAPI::shareDesktopStart();
        says("Your desktop cannot be shared over this connection to the meeting.");
    }

    // The second time, the server has no data of the room. The sharing starts nevertheless.
    void theLinkLeadsToTheRoom() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        QVariantMap start;
        const auto begin = [&](const QString &name, const QString &inLink) {
            room.answer("controlPanel.getRoomInfo",
                        name.isEmpty() ? QVariant() : QVariant(QVariantList{"", "", name, "", "", ""}));
            sharer.begin();
            const auto link = [&] {
                start = sharer.companion->latest["startDesktopCapture"];
                return start["newParams"].toString();
            };
            QVERIFY(sharer.tryUntil([&] { return link().contains("&roomName=" + inLink + "&address="); }));
            PVAPI::desktopStop();
        };
        begin("A & B = #1", "A%20%26%20B%20%3D%20%231");
        const QString own = ModelsFacade::getOwnUserId(), stream = "dsk_" + own;
        const QString parameters = start["newParams"].toString();
        const QString head = parameters.section("&roomName=", 0, 0);
        QVERIFY2(
            QRegularExpression("^deskvane://desktop\\?uid=[0-9A-F-]{36}&version=0$").match(head).hasMatch(),
            qPrintable(head));
        QCOMPARE(parameters.section("&address=", 1),
                 room.address() + room.roomName + "/" + stream + "%20conn=S:" + stream +
                     "%20conn=S:%20conn=S:%20conn=S:%20conn=B:0%20conn=S:");
        QCOMPARE(start["userId"], own);
        QCOMPARE(start["address"], "127.0.0.1");
        QCOMPARE(start["appName"], "meeting/");
        QCOMPARE(start["room"], room.roomName);
        begin({}, {});
        QCOMPARE(start["newParams"].toString().section("&roomName=", 0, 0), head);
    }

    // The room has two windows. `expected` lists the areas of each of them.
    void itTakesItsPlace_data() {
        QTest::addColumn<QString>("version");
        QTest::addColumn<QString>("windowId");
        QTest::addColumn<QString>("areaId");
        QTest::addColumn<QString>("expected");
        QTest::newRow("anywhere") << "1"
                                  << ""
                                  << ""
                                  << "board StreamDesktop; Choose";
        QTest::newRow("in a window") << "0"
                                     << "s2"
                                     << ""
                                     << "board; Choose Desktop";
        QTest::newRow("for a choice") << "1"
                                      << "s2"
                                      << "s2-area"
                                      << "board; StreamDesktop";
        QTest::newRow("for one that is taken") << "1"
                                               << "s1"
                                               << "board"
                                               << "board StreamDesktop; Choose";
        QTest::newRow("without a window") << "1"
                                          << "none"
                                          << ""
                                          << "StreamDesktop";
    }
    void itTakesItsPlace() {
        QFETCH(QString, version);
        QFETCH(QString, windowId);
        QFETCH(QString, areaId);
        Room room;
        room.share.add({.type = Area::BANNER, .id = "board"});
        room.share.open();
        Client client(room);
        if (windowId == "none") {
            PVAPI::shareRemoveShareWindowOnServer("s1");
            PVAPI::shareRemoveShareWindowOnServer("s2");
            client.settle();
        }
        Sharer sharer(client, version);
        const auto areas = [&] {
            QStringList windows;
            for (const room::ShareWindow &window : room.share.windows()) {
                QStringList kinds;
                for (const Area &area : window.areas)
                    kinds += area.id == "board" ? area.id : area.type.section('.', -1).remove("ShareArea");
                windows += kinds.join(' ');
            }
            return windows.join("; ");
        };
        sharer.begin(windowId, areaId);
        sharer.share();
        QTRY_COMPARE(areas(), expected());
        QVERIFY(!client.model.checkingDesktop);

        // If the companion repeats that it is sending, nothing changes.
        sharer.companion->say("Status", {{"isOn", true}});
        sharer.companion->say("Confirm", {{"isClosing", true}});
        QTRY_VERIFY(!Bridge::getInstance().isConnected());
        client.settle();
        QCOMPARE(areas(), expected());

        // The companion ends the sharing by itself, and begins again. No place was chosen this time. Then the
        // area is removed.
        Bridge::getInstance().connectToCompanion();
        QTRY_VERIFY(Bridge::getInstance().isConnected());
        sharer.companion->capture(false);
        QTRY_VERIFY(!client.model.translatingDesktop);
        QTRY_VERIFY(!areas().contains("Desktop"));
        client.settle();
        sharer.companion->capture(true);
        QTRY_VERIFY(areas().section(';', 0, 0).contains("Desktop"));
        client.settle();
        room.share.remove(sharer.area()->id);
        QTRY_VERIFY(!client.model.translatingDesktop);
        QTRY_COMPARE(sharer.companion->heard.last(), "translationStatus");
    }
    static QString expected() {
        QFETCH(QString, expected);
        return expected;
    }

    // The companion always learns that it has to stop, even if the connection is closed or it has just begun.
    void noStopIsLost() {
        Room room;
        room.share.open();
        // Some servers give an empty answer when they have done what was asked.
        room.answer("share.createNewArea", [&](const room::Command &command) {
            ParamsReader in(command.arguments.at(0).toList());
            Area area;
            area.read(in);
            room.share.add(area);
            return QVariant();
        });
        Client client(room);
        Sharer sharer(client, "1");
        // No time passes after the answer. The next try would see the answer, and the start would be over.
        const auto begin = [&] {
            sharer.companion->heard.clear();
            sharer.begin();
            QVERIFY(sharer.tryUntil([&] { return sharer.companion->heard.contains("startDesktopCapture"); }));
            QTRY_VERIFY(client.model.translatingDesktop);
        };
        const auto ended = [&] {
            QTRY_COMPARE(room.streams.published(), QStringList());
            client.settle();
            QVERIFY(!client.model.translatingDesktop);
            const auto hasArea = [&] { return sharer.area() != nullptr; };
            QTRY_VERIFY(!hasArea()); // the server may not have removed the area yet
            client.settle();
            QVERIFY(!hasArea());
        };
        const auto hangUp = [&] {
            QTRY_COMPARE(room.streams.published().size(), 1);
            sharer.companion->hangUp();
            QTRY_VERIFY(!Bridge::getInstance().isConnected());
        };
        begin(); // the server hasn't sent the area yet
        QVERIFY(client.model.checkingDesktop);
        PVAPI::shareDesktopCancel();
        ended();

        begin();
        hangUp();
        PVAPI::desktopStop();
        ended();

        // The companion says that it is sending, but it has been told to stop at the same moment.
        begin();
        client.settle();
        sharer.companion->say("Status", {{"isOn", true}});
        PVAPI::desktopStop();
        room.forget();
        ended();
        QVERIFY(!room.commands().contains("share.createNewArea"));

        // The desktop is shared at a second place, and then with the other companion program.
        begin();
        sharer.share();
        begin();
        sharer.share();
        PVAPI::desktopStop();
        ended();
        begin();
        sharer.share();
        client.share.controller()->ownDesktop.changeUserDesktopVersion("0");
        PVAPI::shareDesktopStart();
        ended();
        PVAPI::shareDesktopCancel();
        client.share.controller()->ownDesktop.changeUserDesktopVersion("1");

        begin();
        hangUp();
        client.participant.leave();
        QTRY_COMPARE(room.streams.published(), QStringList());
    }

    // The participant stops and starts again at once. The server removes the area of the first sharing only
    // then.
    void theNextSharingOutlivesTheFormerArea() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        sharer.begin();
        sharer.share();
        QTRY_VERIFY(sharer.area());
        const QString former = sharer.area()->id;
        room.hold("share.removeShareArea");
        PVAPI::desktopStop();
        sharer.begin();
        sharer.share();
        room.release("share.removeShareArea");
        QTRY_VERIFY(!client.area(former));
        client.settle();
        QVERIFY(client.model.translatingDesktop);
        QTRY_COMPARE(room.streams.published().size(), 1);

        // If the server refuses to remove the area, the next sharing shows there, too, and so ends with it.
        const QString kept = sharer.area()->id;
        room.fail("share.removeShareArea");
        PVAPI::desktopStop();
        sharer.begin();
        sharer.share();
        room.share.remove(kept);
        QTRY_VERIFY(!client.model.translatingDesktop);
        QTRY_COMPARE(room.streams.published(), QStringList());
    }

    // The connection is lost before the server has removed the area. It shows the desktop in the next
    // meeting, too, and so the sharing ends with it.
    void anAreaThatWasNotRemovedCountsAgain() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        sharer.begin();
        sharer.share();
        QTRY_VERIFY(sharer.area());
        const QString kept = sharer.area()->id;
        room.hold("share.removeShareArea");
        PVAPI::desktopStop();
        QVERIFY(room.waitFor("share.removeShareArea"));
        client.participant.leave();
        client.enter();
        room.call("share", "setDesktopTranslationUser", {kept, ModelsFacade::getOwnUserId()});
        QTRY_VERIFY(sharer.area());
        room.fail("share.createNewArea");
        sharer.begin();
        sharer.share();
        QTRY_COMPARE(room.streams.published().size(), 1);
        room.share.remove(kept);
        QTRY_VERIFY(!client.model.translatingDesktop);
        QTRY_COMPARE(room.streams.published(), QStringList());
    }

    // Without an area, the screen is sent, but nobody sees it.
    void aRefusedAreaIsTold() {
        Room room;
        room.fail("share.createNewArea");
        Client client(room);
        Sharer sharer(client, "1");
        sharer.begin();
        sharer.share();
        QTRY_COMPARE(client.participant.boxes().size(), 1);
        QVERIFY(client.participant.boxes().first()->messageDisplay->toPlainText().contains("cannot see"));
        PVAPI::desktopStop();
        QTRY_COMPARE(room.streams.published(), QStringList());

        // Others see it in an area that a host has kept for it.
        client.participant.boxes().first()->close();
        room.share.add({.type = Area::STREAM_DESKTOP, .id = "d", .userId = ModelsFacade::getOwnUserId()});
        QTRY_VERIFY(sharer.area());
        sharer.begin();
        sharer.share();
        client.settle();
        QVERIFY(client.participant.boxes().isEmpty());
    }

    // Somebody watches the recording of a meeting in which they shared their desktop. No companion sends it
    // now, so none must be told to stop: it may work for a live meeting in another window.
    void aRecordedDesktopIsNotTheOwnOne() {
        Room room;
        Client client(room);
        const Sharer sharer(client, "1");
        PlayerType::setType(PlayerType::ONLINE_REPLAY);
        const QString own = ModelsFacade::getOwnUserId();
        room.usersList.change(own, [](room::Person &person) { person.desktop = "on"; });
        room.share.add({.type = Area::STREAM_DESKTOP, .id = "d", .userId = own});
        QTRY_VERIFY(sharer.area());
        QCOMPARE(ModelsFacade::getUserById(own)->desktopStatus(), userslist::UserVO::ON);
        room.forget();
        room.share.remove("d");
        QTRY_VERIFY(!sharer.area());
        QVERIFY(!sharer.log.lines.contains("Trying to stop desktop translation..."));
    }

    // The participant loses the right when the companion has answered, but hasn't begun to send yet.
    void itDoesNotBeginWithoutTheRight() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        const auto grant = [&](bool isAllowed) {
            const QString &right = permissions::PermissionVO::SHARE_DESKTOP;
            room.permissions.grant(ModelsFacade::getOwnUserId(), right, isAllowed);
            QTRY_COMPARE(permissions::isAllowed({right}), isAllowed);
        };
        grant(true);
        sharer.companion->answer = Stub::Nothing;
        sharer.begin();
        QVERIFY(sharer.tryUntil([&] { return sharer.companion->heard.contains("startDesktopCapture"); }));
        sharer.companion->say("Confirm", {{"isWrongVersion", false}, {"isClosing", false}});
        QVERIFY(sharer.tryUntil([&] { return !client.model.checkingDesktop; }));
        QVERIFY(!sharer.companion->heard.contains("translationStatus"));
        grant(false);
        QTRY_VERIFY(sharer.companion->heard.contains("translationStatus"));
    }

    // The screen must not be sent on when its area is gone or shows something else. The server can say this
    // in many ways.
    void itEndsWithItsArea() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        const QString own = ModelsFacade::getOwnUserId();
        Area area;
        room::ShareWindow window;
        const auto say = [&](const QString &command, const auto &record) {
            room.call("share", command, {room::values(std::vector{record})});
        };
        const auto withLast = [&](const std::vector<Area> &last) {
            room::ShareWindow changed = window;
            changed.areas.pop_back();
            changed.areas.insert(changed.areas.end(), last.begin(), last.end());
            return changed;
        };
        const auto banner = [&] { return Area{.type = Area::BANNER, .id = area.id, .windowId = window.id}; };
        const auto older = [&] {
            Area same = area;
            same.type = Area::DESKTOP;
            return same;
        };
        const struct {
            const char *what;
            bool ends;
            std::function<void()> happens;
        } rows[]{
            {"the server sends the same area", false, [&] { say("updateShareAreas", area); }},
            {"the same window", false, [&] { say("updateShareWindows", window); }},
            {"the same area in another form", false, [&] { say("updateShareAreas", older()); }},
            {"a host shows another desktop there for a while", false,
             [&] {
                 room.call("share", "setDesktopTranslationUser", {area.id, "ann"});
                 room.call("share", "setDesktopTranslationUser", {area.id, own});
             }},
            {"the area is closed", true, [&] { room.share.remove(area.id); }},
            {"the area is closed while the companion doesn't reach the server", true,
             [&] {
                 for (const QString &status : {userslist::UserVO::ON, userslist::UserVO::OFF})
                     ModelsFacade::getOwnUserModel()->desktopStatus = status;
                 room.share.remove(area.id);
             }},
            {"it shows something else", true, [&] { say("updateShareAreas", banner()); }},
            {"something else is opened there", true, [&] { say("addAreas", banner()); }},
            {"the window has something else", true, [&] { say("updateShareWindows", withLast({banner()})); }},
            {"the window lacks it", true, [&] { say("addShareWindows", withLast({})); }},
            {"the window is closed", true, [&] { PVAPI::shareRemoveShareWindowOnServer(window.id); }},
            {"the window's place is gone", true, [&] { room.controlPanel.close(window.id); }},
            {"an arrangement lacks the window", true,
             [&] {
                 room.call("controlPanel", "setViewSettings",
                           {room::values(std::vector<room::ModuleWindow>{})});
             }},
        };
        for (const auto &row : rows) {
            if (!client.model.translatingDesktop) {
                sharer.begin();
                sharer.share();
            }
            QTRY_VERIFY(sharer.area());
            QTRY_COMPARE(room.streams.published().size(), 1);
            area = *room.share.find(sharer.area()->id);
            window = *std::ranges::find(room.share.windows(), area.windowId, &room::ShareWindow::id);
            sharer.companion->heard.clear();
            row.happens();
            client.settle();
            QVERIFY2(client.model.translatingDesktop != row.ends, row.what);
            QTRY_COMPARE(sharer.companion->heard, QStringList(row.ends ? 1 : 0, "translationStatus"));
            QTRY_COMPARE(room.streams.published().size(), row.ends ? 0 : 1);
            if (row.ends && room.share.find(area.id))
                room.share.remove(area.id);
        }
    }

    // The screen must not be sent to people to whom the participant doesn't want to show it.
    void itEndsWithTheRoomAndTheRight() {
        Room room;
        Client client(room);
        Sharer sharer(client, "1");
        const QString own = ModelsFacade::getOwnUserId(), stream = "dsk_" + own;
        const auto begin = [&] {
            room.permissions.grant(ModelsFacade::getOwnUserId(), permissions::PermissionVO::SHARE_DESKTOP);
            QTRY_VERIFY(permissions::isAllowed({permissions::PermissionVO::SHARE_DESKTOP}));
            sharer.begin();
            sharer.share();
            QTRY_COMPARE(room.streams.published(), QStringList{stream});
            QTRY_COMPARE(room.usersList.find(own)->desktop, "on");
        };
        begin();
        room.permissions.grant(own, permissions::PermissionVO::SHARE_DESKTOP, false);
        QTRY_COMPARE(room.streams.published(), QStringList());
        QTRY_VERIFY(!client.model.translatingDesktop);
        begin();
        QVERIFY(QMetaObject::invokeMethod(qApp, "aboutToQuit"));
        QTRY_COMPARE(room.streams.published(), QStringList());
        begin();
        client.participant.leave();
        QVERIFY(!client.model.translatingDesktop);
        QTRY_COMPARE(room.streams.published(), QStringList());

        // If the participant leaves the room during a start, the start doesn't go on in the next room.
        client.enter();
        room.hold("controlPanel.getRoomInfo");
        PVAPI::shareDesktopStart();
        client.participant.leave();
        client.enter();
        room.release("controlPanel.getRoomInfo");
        client.settle();
        QVERIFY(!client.model.checkingDesktop);
        QVERIFY(!Bridge::getInstance().isConnected());

        // The meeting is over, but the participant hasn't left yet and reads the notice.
        sharer.begin();
        sharer.share();
        QTRY_COMPARE(room.streams.published().size(), 1);
        room.controlPanel.finish("webinarFinishedByTutor");
        QTRY_COMPARE(room.streams.published(), QStringList());
        QTRY_VERIFY(!sharer.area()->translating);
    }
};

PALVANT_SUITE(CompanionTest)

#include "CompanionTest.moc"
