#include "core/session/AppSession.h"
#include "core/session/TimeManager.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class Listener : public QObject {
public:
    explicit Listener(QStringList &calls) : m_calls(calls) {}
    void say(const QString &text) { m_calls += text; }
    void other() { m_calls += "other"; }

private:
    QStringList &m_calls;
};

class Service : public Manager {
public:
    Service(const QString &name, const QString &error) : Manager(name) { dispatchInitialized(error); }
};

} // namespace

class SessionTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        calls.clear();
        clock.emplace();
    }

    void callsOnceOnTheTickAfterTheDelay() {
        clock->subscribe(&listener, &Listener::say, 100, QString("late"));
        clock->subscribe(&listener, &Listener::say, 1, QString("soon"));
        clock->subscribe(&listener, &Listener::say, 0, QString("at once"));
        QVERIFY(calls.isEmpty());
        time.step(34);
        QCOMPARE(calls, (QStringList{"soon", "at once"}));
        time.step(50);
        QCOMPARE(calls.size(), 2);
        time.step(1000);
        QCOMPARE(calls, (QStringList{"soon", "at once", "late"}));
    }

    void followsTheOrderOfSubscription() {
        // These become due at different times, but one tick runs them all.
        clock->subscribe(&listener, &Listener::say, 20, QString("1"));
        clock->subscribe(&listener, &Listener::say, 5, QString("2"));
        clock->subscribe(this, [this] {
            clock->subscribe(
                this, [this] { calls += "from within"; }, 0);
            throw std::runtime_error("told, and the tick goes on");
        });
        clock->subscribe(&listener, &Listener::say, 10, QString("3"));
        time.step(34);
        QCOMPARE(calls, (QStringList{"1", "2", "3"}));
        time.step(34);
        QCOMPARE(calls.last(), "from within");
    }

    void takesCallsBackAtOnce() {
        auto mortal = std::make_unique<Listener>(calls);
        clock->subscribe(this, [&] {
            clock->unsubscribe(&listener, &Listener::say);
            mortal.reset();
        });
        clock->subscribe(&listener, &Listener::say, 1, QString("1"));
        clock->subscribe(&listener, &Listener::say, 1, QString("2"));
        clock->subscribe(mortal.get(), &Listener::other);
        clock->subscribe(mortal.get(), [this] { calls += "plain"; });
        clock->subscribe(&listener, &Listener::other);
        time.step(34);
        QCOMPARE(calls, QStringList{"other"});
    }

    void knowsWhoIsIdle() {
        clock->setUserActive();
        time.step(1000000);
        clock->setUserActive();
        time.step(1799000);
        QVERIFY(clock->isUserActive());
        time.step(1100);
        QVERIFY(!clock->isUserActive());
    }

    void writesLocalTimes() {
        const QDateTime date({2026, 7, 9}, {14, 5, 3});
        const QString text = QString::number(date.toMSecsSinceEpoch());
        QCOMPARE(TimeManager::getLocalTime(text), date);
        QCOMPARE(TimeManager::getDateTime(text), "2026-07-09 14:05:03");
        QCOMPARE(TimeManager::getDateTime(text, false), "2026-07-09 14:05");
        for (const char *never : {"soon", "nan", "1e300"})
            QVERIFY(!TimeManager::getLocalTime(never).isValid());
    }

    void isAuthenticatedWhenAllManagersHaveStarted() {
        AppSession &session = AppSession::session();
        session.clearSession();
        QSignalSpy authenticated(&session, &AppSession::sessionInitialized);
        Service good("good", {});
        Service bad("bad", "no sound");
        session.registerAuthManager(&good);
        session.registerAuthManager(&bad);
        QSignalSpy announced(&bad, &Manager::managerInitialized);
        QCOMPARE(good.status(), Manager::STATUS_INITIALIZED);
        QCOMPARE(bad.status(), Manager::STATUS_ERROR);
        QCOMPARE(bad.faultDescription(), "no sound");
        QVERIFY(announced.isEmpty());
        time.step(34);
        QCOMPARE(announced.size(), 1);
        QCOMPARE(authenticated.size(), 1);
        QCOMPARE(session.authStatus(), AppSession::STATUS_AUTHENTICATED);
        QCOMPARE(session.getManagerByName("bad"), &bad);

        connect(&session, &AppSession::loggedOut, this, [&] { calls += session.authStatus(); });
        session.clearSession();
        QCOMPARE(calls, QStringList{AppSession::STATUS_AUTHENTICATED});
        QCOMPARE(session.authStatus(), AppSession::STATUS_NOT_AUTHENTICATED);
        QVERIFY(!session.getManagerByName("bad"));
    }

private:
    SteppedClock time;
    std::optional<TimeManager> clock;
    QStringList calls;
    Listener listener{calls};
};

PALVANT_SUITE(SessionTest)
#include "SessionTest.moc"
