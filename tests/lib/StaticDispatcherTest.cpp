/*
 * Checks how the shared event bus hands events to its subscribers. Listener objects are subscribed
 * under an event type, and dispatch() calls their handlers before it returns, so a test can
 * compare the results at once. hear() notes its start with "(" and its end with ")" in a common
 * list, which makes order and nesting visible. As the bus is shared, the tests use event types of
 * their own and don't disturb each other.
 */
#include "lib/events/StaticDispatcher.h"
#include "lib/log/Guard.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class NamedEvent : public BasicEvent {
public:
    NamedEvent(const QString &type, QString name) : BasicEvent(type), name(std::move(name)) {}
    QString name;
};

class Listener : public QObject {
public:
    Listener(QString name, QStringList &heard) : m_name(std::move(name)), m_heard(heard) {}
    void hear(const NamedEvent &event) {
        m_heard += m_name + '(' + event.name;
        if (then)
            then();
        m_heard += m_name + ')';
    }
    // Takes no event, so it can be called for an event of whatever class, while hear() needs a
    // NamedEvent.
    void fail() { throw Error("broken"); }
    std::function<void()> then;

private:
    QString m_name;
    QStringList &m_heard;
};

} // namespace

class StaticDispatcherTest : public QObject {
    Q_OBJECT

private slots:
    void deliversByPriorityAndThenInOrder() {
        QStringList heard;
        Listener a("a", heard), b("b", heard), c("c", heard);
        StaticDispatcher &bus = StaticDispatcher::instance();
        bus.subscribe("order", &a, &Listener::hear);
        bus.subscribe("order", &b, &Listener::hear, 5);
        bus.subscribe("order", &c, &Listener::hear);
        // Subscribing the same handler again adds nothing: a is called once and keeps its place
        // before c.
        bus.subscribe("order", &a, &Listener::hear);
        NamedEvent("order", "1").dispatch();
        QCOMPARE(heard, (QStringList{"b(1", "b)", "a(1", "a)", "c(1", "c)"}));
        bus.unsubscribe("order", &b, &Listener::hear);
        heard.clear();
        NamedEvent("order", "2").dispatch();
        QCOMPARE(heard, (QStringList{"a(2", "a)", "c(2", "c)"}));
    }

    void nestedNoticesAreDeliveredFirst() {
        QStringList heard;
        Listener outer("outer", heard), inner("inner", heard), last("last", heard);
        StaticDispatcher &bus = StaticDispatcher::instance();
        bus.subscribe("nested", &outer, &Listener::hear);
        bus.subscribe("nested", &last, &Listener::hear);
        bus.subscribe("within", &inner, &Listener::hear);
        outer.then = [] { NamedEvent("within", "2").dispatch(); };
        NamedEvent("nested", "1").dispatch();
        // The inner event is finished before the handler of outer returns, and only then does last
        // get the first event.
        QCOMPARE(heard, (QStringList{"outer(1", "inner(2", "inner)", "outer)", "last(1", "last)"}));
    }

    void endedSubscriptionsGetNothingMore() {
        QStringList heard;
        Listener first("first", heard), second("second", heard);
        auto third = std::make_unique<Listener>("third", heard);
        StaticDispatcher &bus = StaticDispatcher::instance();
        bus.subscribe("leave", &first, &Listener::hear);
        bus.subscribe("leave", &second, &Listener::hear);
        bus.subscribe("leave", third.get(), &Listener::hear);
        // Ends two subscriptions while their event is being delivered, one by unsubscribe() and
        // one by destroying the receiver. Neither handler may be called afterwards.
        first.then = [&] {
            bus.unsubscribe("leave", &second, &Listener::hear);
            third.reset();
        };
        NamedEvent("leave", "1").dispatch();
        QCOMPARE(heard, (QStringList{"first(1", "first)"}));
        QVERIFY(bus.hasSubscribers("leave"));
        bus.unsubscribe("leave", &first, &Listener::hear);
        QVERIFY(!bus.hasSubscribers("leave"));
    }

    void aFailedHandlerDoesNotStopTheOthers() {
        QStringList heard;
        QStringList reported;
        Listener broken("broken", heard), sound("sound", heard);
        // The stack of the error names the event type, as "broken in failing" shows. The handler
        // throws as well, because a failed report must not keep sound from its event either.
        setFailureHandler([&](const Error &error) {
            reported += error.message() + " in " + error.stack();
            throw Error("the report is broken too");
        });
        StaticDispatcher &bus = StaticDispatcher::instance();
        bus.subscribe("failing", &broken, &Listener::fail);
        bus.subscribe("failing", &sound, &Listener::hear);
        NamedEvent("failing", "1").dispatch();
        BasicEvent("failing").dispatch();
        // The handler refers to a local list, so it has to go before this test ends.
        setFailureHandler({});
        QCOMPARE(heard, (QStringList{"sound(1", "sound)"}));
        // The third report is about an event of another class than the handler takes.
        QCOMPARE(reported.size(), 3);
        QCOMPARE(reported.first(), "broken in failing");
    }
};

PALVANT_SUITE(StaticDispatcherTest)
#include "StaticDispatcherTest.moc"
