#include "core/session/TimeManager.h"

#include "core/session/AppSession.h"
#include "lib/log/Guard.h"

namespace palvant {

// In milliseconds. Dates that are more than 100 million days away from 1970 are invalid.
static constexpr double LAST_DATE = 8.64e15;

TimeManager::TimeManager(QObject *parent) : Manager(NAME, parent) {
    connect(&m_timer, &Timer::ticked, this, &TimeManager::tick);
    m_timer.start();
    subscribe(this, &TimeManager::announce);
    setUserActive();
}

TimeManager &TimeManager::instance() {
    return AppSession::timeManager();
}

void TimeManager::subscribe(QObject *context, std::function<void()> function, double delay) {
    add(MethodId(context, static_cast<void (QObject::*)()>(nullptr)), std::move(function), delay);
}

void TimeManager::add(const MethodId &who, std::function<void()> listener, double delay) {
    m_entries.push_back({++m_lastNumber, Clock::now() + delay, who, std::move(listener)});
}

bool TimeManager::remove(const MethodId &who) {
    std::erase_if(m_entries, [&](const TimeEntry &one) { return one.who == who || !one.who.isAlive(); });
    return !m_entries.empty();
}

void TimeManager::tick() {
    const double now = Clock::now();
    std::vector<quint64> due;
    for (const TimeEntry &entry : m_entries) {
        if (entry.time <= now)
            due.push_back(entry.number);
    }
    for (const quint64 number : due) {
        const auto found = std::find_if(m_entries.begin(), m_entries.end(),
                                        [&](const TimeEntry &one) { return one.number == number; });
        if (found == m_entries.end())
            continue; // a call before this one has unsubscribed it
        const TimeEntry entry = std::move(*found);
        m_entries.erase(found);
        if (entry.who.isAlive())
            guarded(u"TimeManager", entry.listener);
    }
    m_secondsRoundedTime = double((QDateTime::currentMSecsSinceEpoch() + 500) / 1000 * 1000);
    emit secondsRoundedTimeChanged();
}

void TimeManager::announce() {
    setStatus(STATUS_INITIALIZED);
    emit managerInitialized();
}

void TimeManager::setUserActive() {
    m_isUserActive = true;
    unsubscribe(this, &TimeManager::setUserIdle);
    subscribe(this, &TimeManager::setUserIdle, milisecondsMaxIdleTime);
}

QDateTime TimeManager::getLocalTime(const QString &milliseconds) {
    bool isNumber = false;
    const double time = milliseconds.toDouble(&isNumber);
    const bool isDate = isNumber && std::abs(time) <= LAST_DATE;
    return isDate ? QDateTime::fromMSecsSinceEpoch(qint64(time)) : QDateTime();
}

QString TimeManager::getDateTime(const QString &milliseconds, bool seconds) {
    return getLocalTime(milliseconds).toString(seconds ? "yyyy-MM-dd HH:mm:ss" : "yyyy-MM-dd HH:mm");
}

} // namespace palvant
