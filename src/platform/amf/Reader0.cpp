#include "platform/amf/Reader0.h"

#include "platform/amf/Markers.h"

namespace palvant::amf {

QVariant Reader0::read() {
    switch (Marker0(m_input.read<quint8>())) {
    case Marker0::Number:
        return m_input.read<double>();
    case Marker0::Boolean:
        return m_input.read<quint8>() != 0;
    case Marker0::Text:
        return readText();
    case Marker0::LongText:
    case Marker0::Xml:
        return QString::fromUtf8(m_input.take(m_input.read<quint32>()));
    case Marker0::Null:
    case Marker0::Undefined:
    case Marker0::Unsupported:
        return {};
    case Marker0::Date: {
        const QDateTime date = m_input.readDate();
        m_input.read<qint16>(); // the time zone, which is always 0
        return date;
    }
    case Marker0::Reference:
        return m_objects.at(m_input.read<quint16>());
    case Marker0::TypedObject:
        return m_objects.add([&] {
            readText(); // the name of its class
            return readObject();
        });
    case Marker0::Object:
        return m_objects.add([&] { return readObject(); });
    case Marker0::NamedArray:
        return m_objects.add([&] { return readNamedArray(); });
    case Marker0::Array:
        return m_objects.add([&] { return readArray(); });
    case Marker0::Amf3:
        return m_reader3.read();
    case Marker0::ObjectEnd:
        break;
    }
    throw DecodeError("an unknown kind of AMF 0 value");
}

QString Reader0::readText() {
    return QString::fromUtf8(m_input.take(m_input.read<quint16>()));
}

QVariantMap Reader0::readObject() {
    QVariantMap members;
    for (;;) {
        const QString name = readText();
        if (name.isEmpty() && m_input.skip(quint8(Marker0::ObjectEnd)))
            return members;
        members.insert(name, read());
    }
}

// Returns a list if the names of the items are 0, 1, 2 and so on, else a map. The count before the items is
// often wrong, so it isn't used.
QVariant Reader0::readNamedArray() {
    m_input.read<quint32>();
    const QVariantMap members = readObject();
    QVariantList items;
    for (qsizetype i = 0; i < members.size(); ++i) {
        const auto item = members.find(QString::number(i));
        if (item == members.end())
            return members;
        items.append(*item);
    }
    return items;
}

QVariantList Reader0::readArray() {
    QVariantList items;
    for (quint32 count = m_input.checked(m_input.read<quint32>()); count > 0; --count)
        items.append(read());
    return items;
}

} // namespace palvant::amf
