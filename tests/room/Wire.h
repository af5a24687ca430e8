#pragma once

#include "lib/records/ParamsReader.h"

#include <tuple>

// The server has records of its own, and doesn't use those of the client. So a mistake in one of them is
// found. A record names its fields in the order in which they are sent:
//
//     struct Slot {
//         QString streamId, userId;
//         auto fields() { return std::tie(streamId, userId); }
//     };
//
// A std::vector is a list that is sent after its count. A QVariant is one value of any type. A QVariantList
// is all values that are left.
namespace palvant::room {

template<class T>
concept Fields = requires(T record) {
    record.fields();
};
template<class T>
concept OwnWire = requires(T record, ParamsReader &params) {
    record.read(params);
};

template<class T>
constexpr bool isOneValue =
    std::is_same_v<T, QString> || std::is_arithmetic_v<T> || std::is_same_v<T, std::optional<QByteArray>>;

// Takes the list out of `out` while it adds the values, so that the list isn't copied.
template<class T>
void append(ParamsReader &out, const T &values) {
    QVariantList all = out.paramsList();
    out.setParamsList({});
    all += values;
    out.setParamsList(std::move(all));
}

template<class T>
void put(ParamsReader &out, T value) {
    if constexpr (isOneValue<T>) {
        out.write(value);
    } else if constexpr (std::is_same_v<T, QVariant> || std::is_same_v<T, QVariantList>) {
        append(out, value);
    } else if constexpr (OwnWire<T>) {
        value.write(out);
    } else if constexpr (Fields<T>) {
        std::apply([&](auto &...field) { (put(out, field), ...); }, value.fields());
    } else {
        out.writeInt(int(value.size()));
        for (const auto &item : value)
            put(out, item);
    }
}

template<class T>
void take(ParamsReader &in, T &value) {
    if constexpr (std::is_same_v<T, QString>) {
        const std::optional<QString> text = in.readOptionalString();
        if (!text)
            throw ArgumentError("a text is missing");
        value = *text;
    } else if constexpr (isOneValue<T>) {
        in.read(value);
    } else if constexpr (std::is_same_v<T, QVariant>) {
        QVariantList left = in.paramsList();
        if (left.isEmpty())
            throw ArgumentError("a value is missing");
        value = left.takeFirst();
        in.setParamsList(left);
    } else if constexpr (std::is_same_v<T, QVariantList>) {
        value = in.paramsList();
        in.setParamsList({});
    } else if constexpr (OwnWire<T>) {
        value.read(in);
    } else if constexpr (Fields<T>) {
        std::apply([&](auto &...field) { (take(in, field), ...); }, value.fields());
    } else {
        const int count = in.readInt();
        if (count < 0 || count > in.valuesLeft())
            throw ArgumentError(QString("a list of %1 has only %2 values").arg(count).arg(in.valuesLeft()));
        value.resize(std::size_t(count));
        for (auto &item : value)
            take(in, item);
    }
}

// A record or a list of records, as one argument of a command.
template<class T>
QVariant values(const T &record) {
    ParamsReader out;
    put(out, record);
    return out.paramsList();
}

template<class T>
constexpr bool isPlain = std::is_same_v<T, QString> || std::is_arithmetic_v<T> || std::is_same_v<T, QVariant>;

// Converts an argument of a command to the type that its handler takes. Throws if the argument is of another
// type, or has too many values.
template<class T>
T argument(const QVariant &value) {
    if (!isPlain<T> && value.typeId() != QMetaType::QVariantList)
        throw ArgumentError("a list is missing");
    ParamsReader in(isPlain<T> ? QVariantList{value} : value.toList());
    T result{};
    take(in, result);
    if (in.valuesLeft() > 0)
        throw ArgumentError(QString("%1 values too many").arg(in.valuesLeft()));
    return result;
}

// Converts what a handler returns to the answer that is sent.
template<class T>
QVariant answerOf(const T &value) {
    if constexpr (isPlain<T>)
        return value;
    else
        return values(value);
}

} // namespace palvant::room
