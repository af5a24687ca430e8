#include "core/connection/NetConnectionManager.h"
#include "core/PlayerType.h"
#include "lib/log/Secrets.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "support/LogLines.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class Receiver : public QObject {
public:
    CallbackTable callbacks;
    QVariantList got;

    Receiver() {
        callbacks.add("say", this, &Receiver::say);
        callbacks.add("addMessages", this, &Receiver::say);
        callbacks.add("confide", this, &Receiver::confide);
        callbacks.add("fail", this, &Receiver::fail);
        callbacks.add("authError", this, &Receiver::authError);
    }

private:
    QString say(const QString &text) {
        got += text;
        return "said " + text;
    }
    QString confide(const Secret<QVariantList> &values) { return say(textOf(QVariant(values))); }
    void fail() { throw Error("Stumbled", "FallError", 7); }
    void authError(bool, const QString &, const FurtherArguments &further) { got = further; }
};

class FakeServerLog : public ServerLog {
public:
    QVariantList reports;

    FakeServerLog() { NetConnectionManager::setServerLog(this); }
    ~FakeServerLog() override { NetConnectionManager::setServerLog(nullptr); }
    bool isInitialized(const QString &module) const override { return module == "chat"; }
    void logOnServer(const QString &module, const QString &message, const QVariantList &values) override {
        reports += QVariant(QVariantList{module, message, values.size()});
    }
};

} // namespace

class NetConnectionManagerTest : public QObject {
    Q_OBJECT

private slots:
    void carriesCallsBothWays() {
        rtmp::Server server;
        QVERIFY(server.listen());
        QList<rtmp::Call> calls;
        rtmp::Peer *peer = nullptr;
        connect(&server, &rtmp::Server::requested, this, [&](rtmp::Peer *one) {
            peer = one;
            connect(peer, &rtmp::Peer::called, this, [&](const rtmp::Call &call) { calls += call; });
            peer->accept();
        });
        rtmp::Connection connection;
        NetConnectionManager channel;
        Receiver chat;
        channel.registerCallback("chat", chat.callbacks);
        QStringList answers;
        const auto responder = [&](const QString &name) {
            return ExtendedResponder(
                [&answers, name](const QVariant &answer) { answers += name + textOf(answer); },
                [&answers, name](const QVariant &) { answers += name + " failed"; });
        };
        channel.call("main.call", responder("dropped"), {"chat.chatSay", QVariantList{}});

        connection.open(QString("rtmp://127.0.0.1:%1/room").arg(server.port()));
        channel.setConnection(&connection);
        QCOMPARE(channel.getConnection(), &connection);
        const QVariantList record{QVariant(QVariantList{"text", 5})};
        channel.call("main.call", responder("a"), {"chat.chatSay", record});
        channel.call("main.call", responder("b"), {"chat.b", QVariantList{}});
        channel.call("main.call", responder("c"), {"chat.c", QVariantList{}});
        channel.call("main.call", {}, {"chat.silent", QVariantList{}});
        QTRY_COMPARE(calls.size(), 4);
        QCOMPARE(calls[0].method, "main.call");
        QCOMPARE(calls[0].arguments, (QVariantList{"chat.chatSay", record}));

        test::LogLines log;
        calls[3].answer({});
        calls[2].fail("wrong");
        calls[1].answer({});
        calls[0].answer("done");
        QTRY_COMPARE(answers, (QStringList{"c failed", "bnull", "adone"}));
        QVERIFY(log.lines.contains("chat.silent returned error"));

        QVariantList results;
        const auto keep = [&](const QVariant &result) { results += result; };
        peer->call("clientCall", {"chat", "say", "hello"}, keep);
        peer->call("clientCall", {"chat", "fail"}, keep);
        peer->call("startTransmit", {1, 2}, keep);
        QTRY_COMPARE(results, (QVariantList{"said hello", {}, {}}));

        channel.setConnection(nullptr);
        QVERIFY(!channel.getConnection());
        peer->call("clientCall", {"chat", "say", "too late"}, keep);
        QTRY_COMPARE(results.size(), 4);
        QCOMPARE(chat.got, QVariantList{"hello"});
    }

    void reportsWhatFails_data() {
        QTest::addColumn<QString>("module");
        QTest::addColumn<QString>("command");
        QTest::addColumn<QVariantList>("arguments");
        QTest::addColumn<QStringList>("lines");
        QTest::addColumn<int>("reports");
        const auto row = [](const char *name, const char *module, const char *command,
                            const QVariantList &arguments, const QStringList &lines, int reports) {
            QTest::newRow(name) << module << command << arguments << lines << reports;
        };
        row("works", "chat", "say", {"a"}, {"Call from server: chat.say: a"}, 0);
        row("not for the log", "chat", "confide", {QVariant(QVariantList{"a", "b"})},
            {"Call from server: chat.confide: 2 values"}, 0);
        row("comes too often for the log", "chat", "addMessages", {"a"}, {}, 0);
        row("too many arguments", "chat", "say", {"a", 1, 2},
            {"Call from server: chat.say: a,1,2",
             "Client call error: chat.say: ArgumentError:0. Takes 1 to 1 arguments, got 2... say"},
            1);
        row("fails", "chat", "fail", {},
            {"Call from server: chat.fail: ", "Client call error: chat.fail: FallError:7. Stumbled... fail"},
            1);
        row("no such method", "chat", "deleteLater", {},
            {"Call from server: chat.deleteLater: ",
             "Client call error: chat.deleteLater: Error:0. No such method... deleteLater"},
            1);
        row("silent, and fails", "chat", "addMessages", {1},
            {"Client call error: chat.addMessages: ArgumentError:0. Argument 1 is no QString... addMessages"},
            1);
        row("no such module", "polls", "say", {"a", QVariantList{"secret"}},
            {"Call from server: polls.say: ***,1 values",
             "Client call in not initialized module: polls.say: ***,1 values"},
            0);
    }

    void reportsWhatFails() {
        QFETCH(QString, module);
        QFETCH(QString, command);
        QFETCH(QVariantList, arguments);
        QFETCH(int, reports);
        Secrets::add("secret");
        NetConnectionManager channel;
        const Receiver chat;
        channel.registerCallback("chat", chat.callbacks);
        FakeServerLog serverLog;
        test::LogLines log;
        const QVariant answer = channel.clientCall(module, command, arguments);
        QTEST(log.lines, "lines");
        QCOMPARE(answer.isValid(), log.lines.size() == (command == "addMessages" ? 0 : 1));
        const QVariantList report{"chat", "[MOBILE_ERROR] {0}.{1}: {2}:{3}. {4}... {5}", 6};
        QCOMPARE(serverLog.reports, QVariantList(reports, report));
    }

    void keepsTheFirstReceiver() {
        NetConnectionManager channel;
        Receiver first;
        Receiver second;
        channel.registerCallback("chat", first.callbacks);
        channel.registerCallback("chat", second.callbacks);
        channel.clientCall("chat", "authError", {true, "custom", 1, 2});
        QCOMPARE(first.got, (QVariantList{1, 2}));
        channel.unregisterCallback("chat");
        channel.registerCallback("chat", second.callbacks);
        channel.clientCall("chat", "say", {"a"});
        QCOMPARE(second.got, QVariantList{"a"});
    }
};

PALVANT_SUITE(NetConnectionManagerTest)
#include "NetConnectionManagerTest.moc"
