#pragma once

#include <QPointer>

#include <array>
#include <cstring>
#include <functional>
#include <type_traits>

namespace palvant {

namespace detail {

template<class T>
struct MethodTraits;

template<class C, class R, class... A>
struct MethodTraits<R (C::*)(A...)> {
    using Class = C;
    using Arguments = std::tuple<A...>;
    static constexpr std::size_t count = sizeof...(A);
};
template<class C, class R, class... A>
struct MethodTraits<R (C::*)(A...) const> : MethodTraits<R (C::*)(A...)> {};

} // namespace detail

// Names a subscriber: an object and its member function. Two ids of the same pair are equal. An id isn't
// alive any more once its object was deleted.
class MethodId {
public:
    template<class Object, class Member>
    MethodId(Object *object, Member member) : m_object(object) {
        static_assert(std::is_base_of_v<QObject, Object> && sizeof(member) <= sizeof(m_member));
        std::memcpy(m_member.data(), &member, sizeof(member));
    }

    bool operator==(const MethodId &other) const {
        return m_object == other.m_object && m_member == other.m_member;
    }
    bool isAlive() const { return !m_object.isNull(); }
    const QObject *object() const { return m_object; }

private:
    QPointer<QObject> m_object;
    std::array<std::byte, 2 * sizeof(void *)> m_member{};
};

} // namespace palvant
