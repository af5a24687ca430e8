#include "lib/events/StaticDispatcher.h"

#include "lib/log/Guard.h"

namespace palvant {

void BasicEvent::dispatch() const {
    StaticDispatcher::instance().deliver(*this);
}

StaticDispatcher &StaticDispatcher::instance() {
    static StaticDispatcher bus;
    return bus;
}

void StaticDispatcher::add(const QString &type, Subscription subscription) {
    auto &all = m_subscriptions[type];
    std::erase_if(all, [](const Subscription &one) { return !one.who.isAlive(); });
    if (std::any_of(all.begin(), all.end(),
                    [&](const Subscription &one) { return one.who == subscription.who; }))
        return;
    subscription.number = ++m_lastNumber;
    const auto after = std::find_if(all.begin(), all.end(), [&](const Subscription &one) {
        return one.priority < subscription.priority;
    });
    all.insert(after, std::move(subscription));
}

void StaticDispatcher::remove(const QString &type, const MethodId &who) {
    const auto found = m_subscriptions.find(type);
    if (found != m_subscriptions.end())
        std::erase_if(*found, [&](const Subscription &one) { return one.who == who; });
}

bool StaticDispatcher::hasSubscribers(const QString &type) const {
    const auto found = m_subscriptions.find(type);
    return found != m_subscriptions.end() &&
           std::any_of(found->begin(), found->end(),
                       [](const Subscription &one) { return one.who.isAlive(); });
}

bool StaticDispatcher::isSubscribed(const QString &type, quint64 number) const {
    const auto found = m_subscriptions.find(type);
    return found != m_subscriptions.end() &&
           std::any_of(found->begin(), found->end(),
                       [&](const Subscription &one) { return one.number == number && one.who.isAlive(); });
}

void StaticDispatcher::deliver(const BasicEvent &event, const std::function<bool(const QObject *)> &hears) {
    // A handler may add, end or delete other subscriptions. So the list is copied first, and each
    // subscription is looked up again before its call.
    const auto all = m_subscriptions.value(event.type());
    for (const Subscription &one : all) {
        if (isSubscribed(event.type(), one.number) && (!hears || hears(one.who.object())))
            guarded(event.type(), [&] { one.call(event); });
    }
}

} // namespace palvant
