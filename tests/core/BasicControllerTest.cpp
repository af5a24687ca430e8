#include "core/PVAPI.h"
#include "core/connection/ConnectionEvent.h"
#include "core/connection/ConnectionObject.h"
#include "core/modules/BasicModule.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class RecordController final : public BasicController {
public:
    RecordController() : BasicController("record", "test.RecordController", std::make_shared<BasicModel>()) {
        callback("changed", &RecordController::changed);
    }

    void getData() override { ask("getData"); }
    void ask(const QString &command) {
        remoteCall(
            command, {1, "two"}, [this](const QVariant &answer) { got.append("answer " + textOf(answer)); },
            [this](const QVariant &error) { got.append("failure " + textOf(error)); });
    }
    void askForRecords() {
        requestRecords(
            "getRecords", {}, [this](ParamsReader &in) { got.append("record " + in.readString()); },
            [this](const QVariant &) { got.append("failure"); });
    }
    void tell(const QString &command) { remoteCall(command); }

    QStringList got;

protected:
    void connectionSuccess(const ConnectionEvent &event) override { got.append(event.type()); }
    void connectionClosed(const ConnectionEvent &event) override { got.append(event.type()); }

private:
    void changed(const QString &name) { got.append("changed " + name); }
};

} // namespace

class BasicControllerTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        connect(&m_server, &rtmp::Server::requested, this, [this](rtmp::Peer *peer) {
            m_peer = peer;
            peer->accept();
            connect(peer, &rtmp::Peer::called, this,
                    [this](const rtmp::Call &call) { m_calls.append(call); });
        });
        QVERIFY(m_server.listen());
        m_connection.open(QString("rtmp://127.0.0.1:%1/room").arg(m_server.port()));
        QTRY_VERIFY(m_connection.isConnected());
        PVAPI::setNetConnection(&m_connection);
    }
    void init() {
        auto controller = std::make_unique<RecordController>();
        m_controller = controller.get();
        m_module = std::make_unique<BasicModule>(std::move(controller));
        m_module->init({});
        m_calls.clear();
    }

    void oneOfTwoFunctionsGetsTheResult() {
        for (int i = 0; i < 3; ++i)
            m_controller->ask("get");
        for (int i = 0; i < 3; ++i)
            m_controller->askForRecords();
        QTRY_COMPARE(m_calls.size(), 6);
        QCOMPARE(m_calls[0].method, "main.call");
        QCOMPARE(m_calls[0].arguments, QVariantList({"record.get", QVariant(QVariantList{1, "two"})}));
        m_calls[0].answer("yes");
        m_calls[1].answer({});
        m_calls[2].fail("no");
        m_calls[3].answer(QVariantList{"one"});
        m_calls[4].answer("no list");
        m_calls[5].answer({});
        const QStringList expected{"answer yes", "failure null", "failure no",
                                   "record one", "failure",      "failure"};
        QTRY_COMPARE(m_controller->got, expected);
    }

    void answersFromTheLastRoomAreDropped() {
        for (int round = 0; round < 5; ++round) {
            m_controller->getData();
            QTRY_COMPARE(m_calls.size(), round + 1);
            m_module->uninit();
            m_module->init({});
        }
        m_controller->getData();
        QTRY_COMPARE(m_calls.size(), 6);
        for (const rtmp::Call &call : std::as_const(m_calls)) {
            QCOMPARE(call.arguments, m_calls[0].arguments);
            call.answer("late");
        }
        m_peer->call("clientCall", {"record", "changed", "name"});
        QTRY_COMPARE(m_controller->got, QStringList({"answer late", "changed name"}));
    }

    void aReplacedConnectionIsIgnored() {
        ConnectionObject old("rtmp://127.0.0.1/");
        ConnectionObject current("rtmp://127.0.0.1/");
        const QList<rtmp::Connection *> channel{current.netConnection(), nullptr};
        QStringList heard;
        for (rtmp::Connection *connection : channel) {
            PVAPI::setNetConnection(connection);
            for (ConnectionObject *object : {&old, &current}) {
                ConnectionEvent(ConnectionEvent::SUCCESS, object).dispatch();
                ConnectionEvent(ConnectionEvent::CLOSED, object).dispatch();
            }
            heard.append(m_controller->got.join(' '));
            m_controller->got.clear();
        }
        PVAPI::setNetConnection(&m_connection);
        QCOMPARE(heard, QStringList({"success closed", "closed closed"}));
    }

    void aRepeatedCommandIsReported() {
        m_controller->tell("setSettingsParameter");
        m_controller->tell("other");
        m_controller->tell("setSettingsParameter");
        m_controller->tell("setSettingsParameter");
        QTRY_COMPARE(m_calls.size(), 5);
        const QVariantList &warning = m_calls[3].arguments;
        QCOMPARE(warning[0], "record.logOnServer");
        QVERIFY(textOf(warning[1]).startsWith("[WARNING] Calling same method (setSettingsParameter) within"));
        QCOMPARE(m_calls[4].arguments[0], "record.setSettingsParameter");
    }

private:
    rtmp::Server m_server;
    rtmp::Connection m_connection;
    rtmp::Peer *m_peer = nullptr;
    QList<rtmp::Call> m_calls;
    std::unique_ptr<BasicModule> m_module;
    RecordController *m_controller = nullptr;
};

PALVANT_SUITE(BasicControllerTest)
#include "BasicControllerTest.moc"
