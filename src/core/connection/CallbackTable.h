#pragma once

#include "lib/log/Secrets.h"
#include "lib/records/ParamsReader.h"

#include <QPointer>

#include <cmath>
#include <span>

namespace palvant {

// A function with this as its last parameter takes any number of further arguments.
struct FurtherArguments : QVariantList {
    using QVariantList::QVariantList;
};

// A function with this as its last parameter is told the time in the recording at which it was called. In a
// live room there is no such time.
struct RecordTime : std::optional<double> {
    using std::optional<double>::optional;
};

// The functions that the server may call. It can call no others.
//
// The parameters of a function say which arguments it takes: bool, int, double, QString, QByteArray,
// QVariantList, or QVariant for any type. An argument that can be missing is a std::optional; one that the
// log must not show is a Secret<QVariantList>. The arguments are checked before the call. Servers may send
// nothing for false, 0 or a null text, and a fraction for an integer, which loses what is behind the point.
class CallbackTable {
public:
    // When the object is deleted, the function can't be called any more.
    template<class Object, class Class, class Result, class... Parameters>
    void add(const QString &command, Object *object, Result (Class::*function)(Parameters...));
    // From now on, this command does nothing in a replay.
    void makeLive(const QString &command) { m_callbacks[command].isLive = true; }

    // Throws if there is no such function, if the arguments don't fit, or if the function throws. If there is
    // one argument too many, the last one is dropped, unless keepSurplus is set.
    QVariant call(const QString &command, const QVariantList &arguments, bool keepSurplus = false) const;
    // The arguments for the log, without secrets. Of an unknown command it shows no argument at all, since
    // each could be a secret.
    QVariantList shown(const QString &command, const QVariantList &arguments) const;
    // The same as `call` for a recorded call. Its last argument is the time, and only functions with a
    // RecordTime get it.
    QVariant replay(const QString &command, QVariantList arguments, bool keepSurplus = false) const;

private:
    using Arguments = std::span<const QVariant>;
    struct Callback {
        QPointer<QObject> object;
        qsizetype least = 0;
        qsizetype greatest = 0;
        bool isOpen = false;
        bool takesTime = false;
        bool isLive = false;
        QList<bool> secrets; // whether the argument is one
        std::function<QVariant(Arguments)> run;
    };

    template<class Parameter>
    static constexpr bool isOptional = requires(Parameter one) {
        one.has_value();
    };
    template<class Parameter>
    static constexpr bool isFurther = std::is_same_v<Parameter, FurtherArguments>;

    template<class Parameter>
    static constexpr bool isSecret = requires {
        typename Parameter::Plain;
    };

    template<class Parameter>
    static Parameter read(Arguments arguments, std::size_t index);
    [[noreturn]] static void refuse(std::size_t index, const char *kind);

    QHash<QString, Callback> m_callbacks;
};

template<class Object, class Class, class Result, class... Parameters>
void CallbackTable::add(const QString &command, Object *object, Result (Class::*function)(Parameters...)) {
    qsizetype least = 0;
    qsizetype greatest = 0;
    bool isOpen = false;
    constexpr bool takesTime = (false || ... || std::is_same_v<std::remove_cvref_t<Parameters>, RecordTime>);
    [[maybe_unused]] const auto count = [&](bool optional, bool further) {
        Q_ASSERT(!isOpen);
        isOpen = further;
        greatest += !further;
        if (!optional && !further)
            least = greatest;
    };
    (count(isOptional<std::remove_cvref_t<Parameters>>, isFurther<std::remove_cvref_t<Parameters>>), ...);

    const auto run = [=]([[maybe_unused]] Arguments arguments) {
        const auto call = [&]<std::size_t... Index>(std::index_sequence<Index...>) {
            return (object->*function)(read<std::remove_cvref_t<Parameters>>(arguments, Index)...);
        };
        constexpr std::index_sequence_for<Parameters...> indices;
        if constexpr (std::is_void_v<Result>) {
            call(indices);
            return QVariant();
        } else {
            return QVariant::fromValue(call(indices));
        }
    };
    const QList<bool> secrets{isSecret<std::remove_cvref_t<Parameters>>...};
    m_callbacks.insert(command, {object, least, greatest, isOpen, takesTime, false, secrets, run});
}

template<class Parameter>
Parameter CallbackTable::read(Arguments arguments, std::size_t index) {
    if constexpr (isFurther<Parameter>) {
        const Arguments further = arguments.subspan(std::min(index, arguments.size()));
        return Parameter(further.begin(), further.end());
    } else if constexpr (isOptional<Parameter>) {
        if (index >= arguments.size() || !arguments[index].isValid())
            return {};
        return read<typename Parameter::value_type>(arguments, index);
    } else if constexpr (isSecret<Parameter>) {
        return read<typename Parameter::Plain>(arguments, index);
    } else if constexpr (std::is_same_v<Parameter, QVariant>) {
        return arguments[index];
    } else {
        static_assert(std::is_same_v<Parameter, bool> || std::is_same_v<Parameter, int> ||
                      std::is_same_v<Parameter, double> || std::is_same_v<Parameter, QString> ||
                      std::is_same_v<Parameter, QByteArray> || std::is_same_v<Parameter, QVariantList>);
        const QVariant &value = arguments[index];
        if constexpr (std::is_arithmetic_v<Parameter> || std::is_same_v<Parameter, QString>) {
            if (!value.isValid())
                return {};
        }
        if constexpr (std::is_same_v<Parameter, int>) {
            const bool isReal = value.typeId() == QMetaType::Double;
            if (const std::optional<int> integer = toInteger(isReal ? std::trunc(value.toDouble()) : value))
                return *integer;
        } else if constexpr (std::is_same_v<Parameter, double>) {
            if (value.typeId() == QMetaType::Double || value.typeId() == QMetaType::Int)
                return value.toDouble();
        } else if constexpr (std::is_same_v<Parameter, QString>) {
            if (value.typeId() == QMetaType::QString) {
                const QString text = value.toString();
                return text.isNull() ? QString("") : text;
            }
        } else if (value.typeId() == qMetaTypeId<Parameter>()) {
            return *static_cast<const Parameter *>(value.constData());
        }
        refuse(index, QMetaType::fromType<Parameter>().name());
    }
}

} // namespace palvant
