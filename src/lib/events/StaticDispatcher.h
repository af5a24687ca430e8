#pragma once

#include "lib/events/BasicEvent.h"
#include "lib/events/Method.h"

#include <QHash>

#include <vector>

namespace palvant {

// The bus for notices of the whole program. An event is delivered at once: to the highest priority first,
// then in the order of subscription. A handler may send further events.
//
// A subscription is an object and one of its member functions, which takes the event (of the class that
// declares the type) or nothing. It ends when the object is deleted, even in the middle of a delivery.
class StaticDispatcher {
public:
    static StaticDispatcher &instance();

    template<class Object, class Member>
    void subscribe(const QString &type, Object *object, Member member, int priority = 0) {
        add(type, {MethodId(object, member), priority, caller(object, member)});
    }
    template<class Object, class Member>
    void unsubscribe(const QString &type, Object *object, Member member) {
        remove(type, MethodId(object, member));
    }

    bool hasSubscribers(const QString &type) const;
    // With a filter, only objects for which it returns true get the event.
    void deliver(const BasicEvent &event, const std::function<bool(const QObject *)> &hears = {});

private:
    using Call = std::function<void(const BasicEvent &)>;
    struct Subscription {
        MethodId who;
        int priority;
        Call call;
        quint64 number = 0;
    };

    template<class Object, class Member>
    static Call caller(Object *object, Member member) {
        using Traits = detail::MethodTraits<Member>;
        if constexpr (Traits::count == 0) {
            return [object, member](const BasicEvent &) { (object->*member)(); };
        } else {
            static_assert(Traits::count == 1);
            using Event = std::remove_cvref_t<std::tuple_element_t<0, typename Traits::Arguments>>;
            return [object, member](const BasicEvent &event) {
                (object->*member)(dynamic_cast<const Event &>(event));
            };
        }
    }

    void add(const QString &type, Subscription subscription);
    void remove(const QString &type, const MethodId &who);
    bool isSubscribed(const QString &type, quint64 number) const;

    QHash<QString, std::vector<Subscription>> m_subscriptions;
    quint64 m_lastNumber = 0;
};

} // namespace palvant
