#include "core/connection/ConnectionEvent.h"
#include "core/connection/ConnectionService.h"
#include "core/connection/NetConnectionManager.h"
#include "lib/events/StaticDispatcher.h"
#include "room/Room.h"
#include "support/Suite.h"

using namespace palvant;

// The whole line to the server over real sockets: from the choice of an address to a server that hangs up.
class LineTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        for (const QString &type : {ConnectionEvent::SUCCESS, ConnectionEvent::FAILED,
                                    ConnectionEvent::REJECTED, ConnectionEvent::CLOSED})
            StaticDispatcher::instance().subscribe(type, this, &LineTest::note);
        m_callbacks.add("repeat", this, &LineTest::repeat);
        m_callbacks.add("authError", this, &LineTest::authError);
    }

    void init() {
        m_events.clear();
        m_heard.clear();
    }

    void goesFromTheSearchToTheEnd() {
        room::MeetingServer closed;
        closed.probes = room::Door::Closed;
        room::MeetingServer silent;
        silent.probes = room::Door::Silent;
        room::Room room;
        SteppedClock clock;
        ConnectionService service;
        QString found;
        service.testConnections({closed.address(), silent.address(), room.address()},
                                [&](const QString &address) { found = address; });
        QVERIFY(room.waitUntil([&] { return !silent.arrivals().empty(); }));
        clock.step(10'000);
        QVERIFY(room.waitUntil([&] { return !found.isEmpty(); }));
        QCOMPARE(found, room.address());

        const QVariantList values{"u7", "s7", "", "", false, "", "a phone", "en", "android#4.6.12.181"};
        NetConnectionManager channel;
        channel.registerCallback("personalData", m_callbacks);
        channel.setConnection(service.openConnection(found, room.roomName, values));
        QVERIFY(room.waitForClient());
        QCOMPARE(room.arrivals().back().url, room.address() + room.roomName);
        QCOMPARE(room.arrivals().back().arguments, QVariantList{QVariant(QVariantList{QVariant(values)})});

        QVariant answer;
        const ExtendedResponder keep{[&](const QVariant &value) { answer = value; },
                                     [&](const QVariant &) { answer = "failed"; }};
        channel.call("main.call", keep, {"personalData.getUserId", QVariantList()});
        QVERIFY(room.waitUntil([&] { return answer.isValid(); }));
        QCOMPARE(answer, "u7");

        QVariant told;
        room.clients().front()->call("personalData", "repeat", {"hello"},
                                     [&](const QVariant &value) { told = value; });
        QVERIFY(room.waitUntil([&] { return told.isValid(); }));
        QCOMPARE(told, "heard hello");

        // The server hangs up in the middle of an answer: the call has failed, and the end is told only once.
        room.hold("chat.getClientChats");
        channel.call("main.call", keep, {"chat.getClientChats", QVariantList()});
        QVERIFY(room.waitFor("chat.getClientChats"));
        room.hangUp(QByteArray::fromHex("0300000000010014000000000200075f726573"));
        QVERIFY(room.waitUntil([&] { return m_events.size() == 2; }));
        QCOMPARE(m_events, (QStringList{ConnectionEvent::SUCCESS, ConnectionEvent::CLOSED}));
        QCOMPARE(answer, "failed");
        QCOMPARE(room.complaints(), QStringList());
    }

    void getsTheReasonOfARefusal() {
        room::Room room;
        room.refusal = {"wrong_dates", {"Monday", "Tuesday"}};
        ConnectionService service;
        NetConnectionManager channel;
        channel.registerCallback("authorization", m_callbacks);
        const QVariantList values{"", "", "", "", true, "", "a phone", "en", "android#4.6.12.181"};
        channel.setConnection(service.openConnection(room.address(), room.roomName, values));
        QVERIFY(room.waitUntil([&] { return !m_events.isEmpty(); }));
        QCOMPARE(m_heard, (QVariantList{true, "wrong_dates", "Monday", "Tuesday"}));
        QCOMPARE(m_events, QStringList{ConnectionEvent::REJECTED});
    }

private:
    void note(const ConnectionEvent &event) { m_events += event.type(); }
    QString repeat(const QString &text) { return "heard " + text; }
    void authError(bool toLogin, const QString &code, const FurtherArguments &arguments) {
        m_heard = QVariantList{toLogin, code} + arguments;
    }

    CallbackTable m_callbacks;
    QStringList m_events;
    QVariantList m_heard;
};

PALVANT_SUITE(LineTest)
#include "LineTest.moc"
