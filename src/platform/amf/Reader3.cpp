#include "platform/amf/Reader3.h"

#include "platform/amf/Markers.h"

namespace palvant::amf {

QVariant Reader3::read() {
    const auto marker = m_input.read<quint8>();
    switch (Marker3(marker)) {
    case Marker3::Undefined:
    case Marker3::Null:
        return {};
    case Marker3::False:
        return false;
    case Marker3::True:
        return true;
    case Marker3::Integer:
        return qint32(readNumber() << 3) >> 3; // 29 bits with a sign
    case Marker3::Double:
        return m_input.read<double>();
    case Marker3::Text:
        return readText();
    case Marker3::XmlDocument:
    case Marker3::Xml:
        return readShared([&](quint32 size) { return QString::fromUtf8(m_input.take(size)); });
    case Marker3::Date:
        return readShared([&](quint32) { return m_input.readDate(); });
    case Marker3::Bytes:
        return readShared([&](quint32 size) { return m_input.take(size).toByteArray(); });
    case Marker3::Array:
        return readShared([&](quint32 count) { return readArray(count); });
    case Marker3::Object:
        return readShared([&](quint32 head) { return readObject(head); });
    case Marker3::IntVector:
        return readShared([&](quint32 count) { return readVector<qint32>(count); });
    case Marker3::UIntVector:
        return readShared([&](quint32 count) { return readVector<quint32>(count); });
    case Marker3::DoubleVector:
        return readShared([&](quint32 count) { return readVector<double>(count); });
    case Marker3::ObjectVector:
        return readShared([&](quint32 count) {
            m_input.read<quint8>(); // whether its length is fixed
            readText();             // the class of its items
            return readItems(count);
        });
    case Marker3::Dictionary:
        return readShared([&](quint32 count) { return readDictionary(count); });
    }
    throw DecodeError("an unknown kind of AMF 3 value");
}

// A number takes one to four bytes. Each of the first three holds seven bits; its eighth bit is set if
// another byte follows. The fourth byte holds eight bits.
quint32 Reader3::readNumber() {
    quint32 number = 0;
    for (int i = 0; i < 3; ++i) {
        const auto byte = m_input.read<quint8>();
        number = number << 7 | (byte & 0x7f);
        if (byte < 0x80)
            return number;
    }
    return number << 8 | m_input.read<quint8>();
}

const QString &Reader3::readText() {
    static const QString empty("");
    const quint32 head = readNumber();
    if (head & 1) {
        const quint32 size = head >> 1;
        return size == 0 ? empty : m_texts.emplace_back(QString::fromUtf8(m_input.take(size)));
    }
    if (head >> 1 >= m_texts.size())
        throw DecodeError("a reference to a text that isn't there");
    const QString &known = m_texts[head >> 1];
    m_input.repeat({known.size()});
    return known;
}

QVariantList Reader3::readItems(quint32 count) {
    QVariantList items;
    for (m_input.checked(count); count > 0; --count)
        items.append(read());
    return items;
}

void Reader3::readNamed(QVariantMap &members) {
    for (QString name = readText(); !name.isEmpty(); name = readText())
        members.insert(name, read());
}

// Returns a list, or a map of all items if some of them have names.
QVariant Reader3::readArray(quint32 count) {
    QVariantMap named;
    readNamed(named);
    QVariantList items = readItems(count);
    if (named.isEmpty())
        return items;
    for (qsizetype i = 0; i < items.size(); ++i)
        named.insert(QString::number(i), items.at(i));
    return named;
}

QVariant Reader3::readObject(quint32 head) {
    const Traits traits = readTraits(head);
    if (traits.external) {
        // Of the objects that encode themselves, only lists around an array are in wide use.
        if (m_lists == Lists::Known && !traits.className.endsWith("ArrayCollection"))
            throw DecodeError("an object in a form of its own");
        return read();
    }
    QVariantMap members;
    for (const QString &name : traits.members)
        members.insert(name, read());
    if (traits.dynamic)
        readNamed(members);
    m_className = traits.className;
    return members;
}

Reader3::Traits Reader3::readTraits(quint32 head) {
    if (!(head & 1)) {
        if (head >> 1 >= m_traits.size())
            throw DecodeError("a reference to traits that aren't there");
        const Traits &known = m_traits[head >> 1];
        m_input.repeat({known.size});
        return known;
    }
    const qsizetype start = m_input.size();
    Traits traits;
    traits.external = head & 2;
    traits.dynamic = head & 4;
    traits.className = readText();
    if (!traits.external) {
        for (quint32 count = m_input.checked(head >> 3); count > 0; --count)
            traits.members.append(readText());
    }
    traits.size = m_input.size() - start;
    m_traits.push_back(traits);
    return traits;
}

template<class Number>
QVariantList Reader3::readVector(quint32 count) {
    m_input.read<quint8>(); // whether its length is fixed
    QVariantList items;
    items.reserve(m_input.checked(count, sizeof(Number)));
    for (; count > 0; --count) {
        const auto number = m_input.read<Number>();
        if constexpr (std::is_same_v<Number, quint32>)
            items.append(number > quint32(INT_MAX) ? QVariant(double(number)) : QVariant(int(number)));
        else
            items.append(number);
    }
    return items;
}

QVariantMap Reader3::readDictionary(quint32 count) {
    m_input.read<quint8>(); // whether it holds its keys weakly
    QVariantMap members;
    for (m_input.checked(count, 2); count > 0; --count) {
        const QVariant key = read();
        if (key.typeId() != QMetaType::QString && key.typeId() != QMetaType::Int &&
            key.typeId() != QMetaType::Double && key.typeId() != QMetaType::Bool)
            throw DecodeError("a dictionary with a key that is no plain value");
        members.insert(key.toString(), read());
    }
    return members;
}

} // namespace palvant::amf
