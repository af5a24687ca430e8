#include "platform/amf/Writer0.h"

#include <stdexcept>

namespace palvant::amf {

void Writer0::write(const QVariant &value) {
    switch (value.typeId()) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr:
        return m_output.write(Marker0::Null);
    case QMetaType::Bool:
        m_output.write(Marker0::Boolean);
        return m_output.write(quint8(value.toBool()));
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::Double:
        m_output.write(Marker0::Number);
        return m_output.write(value.toDouble());
    case QMetaType::QString:
        return writeText(value.toString());
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
        return writeList(value.toList());
    case QMetaType::QVariantMap:
        return writeObject(value.toMap());
    case QMetaType::QDateTime:
        m_output.write(Marker0::Date);
        m_output.writeDate(value.toDateTime());
        return m_output.write(qint16(0)); // the time zone
    }
    write3(value);
}

void Writer0::write3(const QVariant &value) {
    m_output.write(Marker0::Amf3);
    Writer3(m_output).write(value);
}

void Writer0::writeText(const QString &text) {
    const QByteArray utf8 = text.toUtf8();
    if (utf8.size() <= 0xffff) {
        m_output.write(Marker0::Text);
        m_output.write(quint16(utf8.size()));
    } else {
        m_output.write(Marker0::LongText);
        m_output.write(quint32(utf8.size()));
    }
    m_output.append(utf8);
}

void Writer0::writeObject(const QVariantMap &members) {
    m_output.write(Marker0::Object);
    for (auto member = members.cbegin(); member != members.cend(); ++member) {
        const QByteArray name = member.key().toUtf8();
        if (name.size() > 0xffff)
            throw std::length_error("a name too long for AMF 0");
        m_output.write(quint16(name.size()));
        m_output.append(name);
        write(member.value());
    }
    m_output.write(quint16(0));
    m_output.write(Marker0::ObjectEnd);
}

void Writer0::writeList(const QVariantList &items) {
    m_output.write(Marker0::Array);
    m_output.write(quint32(items.size()));
    for (const QVariant &item : items)
        write(item);
}

} // namespace palvant::amf
