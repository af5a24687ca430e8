#pragma once

#include "core/session/Manager.h"
#include "lib/clock/Clock.h"
#include "lib/events/Method.h"

#include <QDateTime>

#include <vector>

namespace palvant {

// The session clock: delayed calls, made on its ticks, of which there are 30 in a second.
class TimeManager final : public Manager {
    Q_OBJECT

public:
    static inline const QString NAME = "timeManager";

    explicit TimeManager(QObject *parent = nullptr);
    // The clock of the session.
    static TimeManager &instance();

    // Calls a member function once, on the first tick after the delay in milliseconds, and never from in
    // here. The end of the object takes the call back at once, and so does unsubscribe.
    template<class Object, class Member, class... Values>
    requires std::is_member_function_pointer_v<Member>
    void subscribe(Object *object, Member member, double delay = 1, Values... values) {
        add(
            MethodId(object, member), [=] { (object->*member)(values...); }, delay);
    }
    // The same for a plain function, which only the end of the context takes back.
    void subscribe(QObject *context, std::function<void()> function, double delay = 1);

    // Takes back all calls of the function. True when calls of others are left.
    template<class Object, class Member>
    bool unsubscribe(Object *object, Member member) {
        return remove(MethodId(object, member));
    }

    // The time of day at the latest tick, rounded to whole seconds, in milliseconds; 0 before the first.
    double secondsRoundedTime() const { return m_secondsRoundedTime; }

    // The participant did something. Without that they are idle after a while.
    void setUserActive();
    bool isUserActive() const { return m_isUserActive; }
    double milisecondsMaxIdleTime = 30 * 60 * 1000;

    // Of milliseconds since the epoch, written as text.
    static QDateTime getLocalTime(const QString &milliseconds);
    static QString getDateTime(const QString &milliseconds, bool seconds = true);

signals:
    void secondsRoundedTimeChanged();

private:
    struct TimeEntry {
        quint64 number;
        double time;
        MethodId who;
        std::function<void()> listener;
    };

    void add(const MethodId &who, std::function<void()> listener, double delay);
    bool remove(const MethodId &who);
    void tick();
    void announce();
    void setUserIdle() { m_isUserActive = false; }

    std::vector<TimeEntry> m_entries;
    quint64 m_lastNumber = 0;
    double m_secondsRoundedTime = 0;
    bool m_isUserActive = false;
    Timer m_timer{1000. / 30};
};

} // namespace palvant
