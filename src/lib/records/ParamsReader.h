#pragma once

#include "lib/log/Errors.h"
#include "lib/records/Record.h"

#include <QVariantList>

#include <memory>
#include <optional>
#include <vector>

namespace palvant {

class ParamsReader;

// For a list of texts that was sent without a count.
inline QStringList toTexts(const QVariantList &values) {
    return QVariant(values).toStringList();
}

// An object that can be sent. It writes its fields in a fixed order, and reads them in the same order.
class IConvertable {
public:
    virtual ~IConvertable() = default;
    virtual void write(ParamsReader &out) const = 0;
    virtual void read(ParamsReader &in) = 0;
};

// A record that can be sent.
class WireRecord : public Record, public IConvertable {
public:
    using Record::Record;
};

// Reads and writes records as they are sent: all their fields, one after the other, in one flat list of
// values. A value is a flag, a 32-bit integer, a real number, a text, bytes or nothing. The fields of a
// nested record stand among those of the outer one. So does a list of records, after their count. Reading
// takes values from the front of the list, writing appends them.
//
// An abstract class of records has a static function that makes an object of the right subclass:
// `std::shared_ptr<Kind> getSybclassByType(const QString &type)`. The type is a text at the beginning of the
// record. In some records, the name of the class that wrote them stands before the type: then the abstract
// class also has `static constexpr bool skipsFirstParam = true`. Both have an effect only after
// registerAbstractClass().
class ParamsReader {
public:
    ParamsReader() = default;
    explicit ParamsReader(QVariantList values) : m_values(std::move(values)) {}

    // The values that haven't been read yet, and after them those that were written.
    QVariantList paramsList() const { return m_at == 0 ? m_values : m_values.sliced(m_at); }
    void setParamsList(QVariantList values);
    qsizetype valuesLeft() const { return m_values.size() - m_at; }

    template<class Kind>
    static void registerAbstractClass() {
        s_isAbstract<Kind> = true;
    }

    // These four throw an ArgumentError if there is no value left, or if it is of another type.
    int readInt();
    qint64 readLong(); // for a number that may not fit into an int
    bool readBoolean();
    double readNumber();
    // Both take the next value. If it isn't a text, they return a null text or no text.
    QString readString();
    std::optional<QString> readOptionalString();
    QString unModifyingReadString() const;
    std::optional<QByteArray> readByteArray();
    QVariantList readIndefiniteArray();
    // A counted list of texts, such as ids.
    QStringList readTexts() { return toTexts(readIndefiniteArray()); }

    // Returns a null pointer, and takes no value, if the record begins with an unknown type.
    template<class Kind>
    std::shared_ptr<Kind> readObject() {
        const qsizetype start = m_at;
        std::shared_ptr<Kind> object = create<Kind>();
        if (object)
            object->read(*this);
        else
            m_at = start;
        return object;
    }

    template<class Kind>
    std::vector<std::shared_ptr<Kind>> readArray() {
        const int count = readCount(0);
        std::vector<std::shared_ptr<Kind>> objects;
        objects.reserve(std::size_t(count));
        for (int i = 0; i < count; ++i) {
            objects.push_back(readObject<Kind>());
            if (!objects.back())
                throw ArgumentError("Unknown type of record in a list");
        }
        return objects;
    }

    // The same, but without the records that have an empty id: nothing could refer to them.
    template<class Kind>
    std::vector<std::shared_ptr<Kind>> readIdentified(Field<QString> Kind::*id) {
        auto objects = readArray<Kind>();
        std::erase_if(objects, [id](const auto &object) { return ((*object).*id)->isEmpty(); });
        return objects;
    }

    // Reads a value of the type T. For a list of records, T is a std::vector of pointers or a pointer to an
    // ObservableList.
    template<class T>
    T read() {
        if constexpr (std::is_same_v<T, QString>)
            return readString();
        else if constexpr (std::is_same_v<T, bool>)
            return readBoolean();
        else if constexpr (std::is_same_v<T, int>)
            return readInt();
        else if constexpr (std::is_same_v<T, qint64>)
            return readLong();
        else if constexpr (std::is_same_v<T, double>)
            return readNumber();
        else if constexpr (std::is_same_v<T, std::optional<QByteArray>>)
            return readByteArray();
        else if constexpr (requires { typename T::value_type; })
            return readArray<typename T::value_type::element_type>();
        else {
            using List = typename T::element_type;
            const auto list = std::make_shared<List>();
            list->append(readArray<typename List::Item::element_type>());
            return list;
        }
    }
    // Reads into a value or into a field of a record. write() takes both, too.
    template<class T>
    void read(T &value) {
        if constexpr (std::is_base_of_v<FieldBase, T>)
            value = read<std::remove_cvref_t<decltype(value())>>();
        else
            value = read<T>();
    }

    void writeInt(int value) { m_values.append(value); }
    void writeLong(qint64 value);
    void writeBoolean(bool value) { m_values.append(value); }
    void writeNumber(double value) { m_values.append(value == value ? value : 0.0); }
    void writeString(const QString &text) { m_values.append(text.isNull() ? QString("") : text); }
    void writeByteArray(const std::optional<QByteArray> &bytes) {
        m_values.append(bytes ? QVariant(*bytes) : QVariant());
    }
    void writeIndefiniteArray(const QVariantList &values);
    void writeObject(const IConvertable &object) { object.write(*this); }

    // Any range of pointers to records.
    template<class Range>
    void writeArray(const Range &objects) {
        writeInt(int(std::size(objects)));
        for (const auto &object : objects)
            object->write(*this);
    }

    template<class T>
    void write(const T &value) {
        if constexpr (std::is_base_of_v<FieldBase, T>)
            write(value());
        else if constexpr (std::is_same_v<T, QString>)
            writeString(value);
        else if constexpr (std::is_same_v<T, bool>)
            writeBoolean(value);
        else if constexpr (std::is_same_v<T, int>)
            writeInt(value);
        else if constexpr (std::is_same_v<T, qint64>)
            writeLong(value);
        else if constexpr (std::is_same_v<T, double>)
            writeNumber(value);
        else if constexpr (std::is_same_v<T, std::optional<QByteArray>>)
            writeByteArray(value);
        else if constexpr (requires { typename T::value_type; })
            writeArray(value);
        else
            writeArray(*value);
    }

private:
    template<class Kind>
    std::shared_ptr<Kind> create() {
        if constexpr (requires { Kind::getSybclassByType(QString()); }) {
            if (s_isAbstract<Kind>) {
                if constexpr (requires { Kind::skipsFirstParam; })
                    readString();
                return Kind::getSybclassByType(unModifyingReadString());
            }
        }
        if constexpr (std::is_abstract_v<Kind>)
            throw IllegalOperationError("An abstract kind of record was read before it was registered");
        else
            return std::make_shared<Kind>();
    }

    template<class Kind>
    static inline bool s_isAbstract = false;

    const QVariant &take();
    // A count above the values that are left (and some missing ones, where they may be) is refused.
    int readCount(qsizetype missing);

    QVariantList m_values;
    qsizetype m_at = 0;
};

// A record that is sent as its fields. The function fields() names those fields, in the order in which they
// are sent:
//
//     class NoteVO final : public PlainRecord<NoteVO> {
//     public:
//         Field<QString> id{this, "id"};
//         Field<bool> isRead{this, "isRead"};
//         auto fields() { return std::tie(id, isRead); }
//     };
template<class Itself, class Base = WireRecord>
class PlainRecord : public Base {
public:
    void write(ParamsReader &out) const override {
        std::apply([&](auto &...field) { (out.write(field), ...); }, fieldsOf(*this));
    }
    void read(ParamsReader &in) override {
        std::apply([&](auto &...field) { (in.read(field), ...); }, fieldsOf(*this));
    }

    // Copies those fields of the other record that are sent.
    void update(const Itself &other) { fieldsOf(*this) = fieldsOf(other); }
    std::shared_ptr<Itself> clone() const {
        auto copy = std::make_shared<Itself>();
        fieldsOf(*copy) = fieldsOf(*this);
        return copy;
    }

private:
    // fields() isn't a const function, so a constant record needs the cast. Its fields are only read.
    static auto fieldsOf(const PlainRecord &record) {
        return static_cast<Itself &>(const_cast<PlainRecord &>(record)).fields();
    }
};

// A record or a list of records, as an argument of a command. Either of them is sent as one list of values.
inline QVariant toArgument(const IConvertable &record) {
    ParamsReader out;
    out.writeObject(record);
    return out.paramsList();
}
template<class Range>
requires requires(const Range &records) {
    std::begin(records);
}
QVariant toArgument(const Range &records) {
    ParamsReader out;
    out.writeArray(records);
    return out.paramsList();
}

// The value as an integer. Empty if it isn't a whole number, or if it is too large.
std::optional<int> toInteger(const QVariant &value);
std::optional<qint64> toLong(const QVariant &value);

} // namespace palvant
