#include "platform/amf/Writer0.h"

#include <stdexcept>

namespace palvant::amf {

void Writer0::write(const QVariant &value) {
    switch (value.typeId()) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr:
        return output_.write(Marker0::Null);
    case QMetaType::Bool:
        output_.write(Marker0::Boolean);
        return output_.write(quint8(value.toBool()));
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::Double:
        output_.write(Marker0::Number);
        return output_.write(value.toDouble());
    case QMetaType::QString:
        return writeText(value.toString());
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
        return writeList(value.toList());
    case QMetaType::QVariantMap:
        return writeObject(value.toMap());
    case QMetaType::QDateTime:
        output_.write(Marker0::Date);
        output_.writeDate(value.toDateTime());
        return output_.write(qint16(0)); // the time zone
    }
    write3(value);
}

void Writer0::write3(const QVariant &value) {
    output_.write(Marker0::Amf3);
    Writer3(output_).write(value);
}

void Writer0::writeText(const QString &text) {
    const QByteArray utf8 = text.toUtf8();
    if (utf8.size() <= 0xffff) {
        output_.write(Marker0::Text);
        output_.write(quint16(utf8.size()));
    } else {
        output_.write(Marker0::LongText);
        output_.write(quint32(utf8.size()));
    }
    output_.append(utf8);
}

void Writer0::writeObject(const QVariantMap &members) {
    output_.write(Marker0::Object);
    for (auto member = members.cbegin(); member != members.cend(); ++member) {
        const QByteArray name = member.key().toUtf8();
        if (name.size() > 0xffff)
            throw std::length_error("a name too long for AMF 0");
        output_.write(quint16(name.size()));
        output_.append(name);
        write(member.value());
    }
    output_.write(quint16(0));
    output_.write(Marker0::ObjectEnd);
}

void Writer0::writeList(const QVariantList &items) {
    output_.write(Marker0::Array);
    output_.write(quint32(items.size()));
    for (const QVariant &item : items)
        write(item);
}

} // namespace palvant::amf
