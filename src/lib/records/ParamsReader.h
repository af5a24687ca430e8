#pragma once

#include "lib/log/Errors.h"
#include "lib/records/Record.h"

#include <QVariantList>

#include <memory>
#include <optional>
#include <vector>

namespace palvant {

class ParamsReader;

// A list of texts that travels without a count.
inline QStringList toTexts(const QVariantList &values) {
    return QVariant(values).toStringList();
}

// What can travel: writes its fields in a fixed order, and reads them back in the same one.
class IConvertable {
public:
    virtual ~IConvertable() = default;
    virtual void write(ParamsReader &out) const = 0;
    virtual void read(ParamsReader &in) = 0;
};

// A record that travels.
class WireRecord : public Record, public IConvertable {
public:
    using Record::Record;
};

// Reads and writes positional records: one flat list of plain values (absent, flag, 32-bit integer, real,
// text, bytes), nested records and counted lists inline. Reads take from the front, writes append.
//
// A kind of record whose concrete kinds are told apart by a type text at the head has a static function
// `std::shared_ptr<Kind> getSybclassByType(const QString &type)`; one whose records begin with the writer's
// class name before that also has `static constexpr bool skipsFirstParam = true`. Both count once the kind
// has been registered.
class ParamsReader {
public:
    ParamsReader() = default;
    explicit ParamsReader(QVariantList values) : m_values(std::move(values)) {}

    // What has not been read yet, then what has been written since.
    QVariantList paramsList() const { return m_at == 0 ? m_values : m_values.sliced(m_at); }
    void setParamsList(QVariantList values);
    qsizetype valuesLeft() const { return m_values.size() - m_at; }

    template<class Kind>
    static void registerAbstractClass() {
        s_isAbstract<Kind> = true;
    }

    // The checked reads throw an ArgumentError on a value of another kind, or none.
    int readInt();
    qint64 readLong(); // one that may be too large for an integer on the wire
    bool readBoolean();
    double readNumber();
    // Null when there is no text: other kinds and the absent value are passed over.
    QString readString();
    std::optional<QString> readOptionalString();
    QString unModifyingReadString() const;
    std::optional<QByteArray> readByteArray();
    QVariantList readIndefiniteArray();
    // A counted list of texts, such as ids.
    QStringList readTexts() { return toTexts(readIndefiniteArray()); }

    // None, with nothing read, for a type text that the family does not know.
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

    // The same for records that others name by their ids: one without can't be used, and is left out.
    template<class Kind>
    std::vector<std::shared_ptr<Kind>> readIdentified(Field<QString> Kind::*id) {
        auto objects = readArray<Kind>();
        std::erase_if(objects, [id](const auto &object) { return ((*object).*id)->isEmpty(); });
        return objects;
    }

    // A value by its kind. Records stand in a list of pointers, or in an ObservableList that is shared.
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
    template<class T>
    void read(T &value) {
        value = read<T>();
    }
    template<class T>
    void read(Field<T> &field) {
        field = read<T>();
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
        if constexpr (std::is_same_v<T, QString>)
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
    template<class T>
    void write(const Field<T> &field) {
        write(field());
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

// A record that travels as its fields, which it names once, in their order:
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

    // Takes over the fields that travel.
    void update(const Itself &other) { fieldsOf(*this) = fieldsOf(other); }
    std::shared_ptr<Itself> clone() const {
        auto copy = std::make_shared<Itself>();
        fieldsOf(*copy) = fieldsOf(*this);
        return copy;
    }

private:
    // Those of a constant record are only looked at.
    static auto fieldsOf(const PlainRecord &record) {
        return static_cast<Itself &>(const_cast<PlainRecord &>(record)).fields();
    }
};

// A record, or a counted list of them, as it travels: one argument, which is a list.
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

// A value that can stand where an integer is read, or a larger one.
std::optional<int> toInteger(const QVariant &value);
std::optional<qint64> toLong(const QVariant &value);

} // namespace palvant
