#pragma once

#include "core/session/Manager.h"
#include "lib/clock/Clock.h"
#include "lib/events/Method.h"

#include <QDateTime>

#include <vector>

namespace palvant {

// The session clock. It ticks 30 times in a second, and makes delayed calls at its ticks.
class TimeManager final : public Manager {
    Q_OBJECT

public:
    static inline const QString NAME = "timeManager";

    explicit TimeManager(QObject *parent = nullptr);
    // The clock of the session.
    static TimeManager &instance();

    // Calls a member function once, at the first tick after the delay in milliseconds, but never before
    // subscribe() has returned. If the object is deleted before that, or unsubscribes, the call isn't made.
    template<class Object, class Member, class... Values>
    requires std::is_member_function_pointer_v<Member>
    void subscribe(Object *object, Member member, double delay = 1, Values... values) {
        add(
            MethodId(object, member), [=] { (object->*member)(values...); }, delay);
    }
    // The same for a plain function. Only deleting the context prevents the call.
    void subscribe(QObject *context, std::function<void()> function, double delay = 1);

    // Removes all delayed calls of this function. Returns true if there are still calls of other functions.
    template<class Object, class Member>
    bool unsubscribe(Object *object, Member member) {
        return remove(MethodId(object, member));
    }

    // The time at the last tick, in milliseconds since 1970 but rounded to whole seconds. 0 before the first
    // tick.
    double secondsRoundedTime() const { return m_secondsRoundedTime; }

    // Call this when the participant does something. If nobody calls it for milisecondsMaxIdleTime, the
    // participant counts as idle.
    void setUserActive();
    bool isUserActive() const { return m_isUserActive; }
    double milisecondsMaxIdleTime = 30 * 60 * 1000;

    // Both take the milliseconds since 1970 as a text.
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
