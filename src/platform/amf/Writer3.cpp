#include "platform/amf/Writer3.h"

#include "platform/amf/Markers.h"

#include <QDateTime>

#include <stdexcept>

namespace palvant::amf {

namespace {

constexpr qint64 MaxInteger = (1 << 28) - 1; // 29 bits with a sign

} // namespace

void Writer3::write(const QVariant &value) {
    switch (value.typeId()) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr:
        return m_output.write(Marker3::Null);
    case QMetaType::Bool:
        return m_output.write(value.toBool() ? Marker3::True : Marker3::False);
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
        return writeInteger(value.toLongLong());
    case QMetaType::Double:
        return writeDouble(value.value<double>());
    case QMetaType::QString:
        m_output.write(Marker3::Text);
        return writeText(value.value<QString>());
    case QMetaType::QByteArray: {
        const QByteArray bytes = value.value<QByteArray>();
        m_output.write(Marker3::Bytes);
        writeHead(bytes.size());
        return m_output.append(bytes);
    }
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
        return writeList(value.toList());
    case QMetaType::QVariantMap:
        return writeObject(value.value<QVariantMap>());
    case QMetaType::QDateTime:
        m_output.write(Marker3::Date);
        writeHead(0);
        return m_output.writeDate(value.value<QDateTime>());
    }
    throw std::invalid_argument(std::string("AMF has no form for a ") + value.typeName());
}

// The names of all members are declared as part of the class.
void Writer3::write(const TypedObject &object) {
    m_output.write(Marker3::Object);
    writeNumber(quint32(object.members.size()) << 4 | 0x03);
    writeText(object.className);
    for (const QString &name : object.members.keys())
        writeText(name);
    for (const QVariant &value : object.members)
        write(value);
}

// See Reader3::readNumber.
void Writer3::writeNumber(quint32 number) {
    if (number >= 1 << 21) {
        m_output.write(quint8(number >> 22 | 0x80));
        m_output.write(quint8(number >> 15 | 0x80));
        m_output.write(quint8(number >> 8 | 0x80));
        return m_output.write(quint8(number));
    }
    if (number >= 1 << 14)
        m_output.write(quint8(number >> 14 | 0x80));
    if (number >= 1 << 7)
        m_output.write(quint8(number >> 7 | 0x80));
    m_output.write(quint8(number & 0x7f));
}

// Writes what stands before a value that is written out here, and isn't a reference.
void Writer3::writeHead(qsizetype size) {
    if (size > MaxInteger)
        throw std::length_error("too long for AMF 3");
    writeNumber(quint32(size) << 1 | 1);
}

void Writer3::writeInteger(qint64 number) {
    if (number < -MaxInteger - 1 || number > MaxInteger)
        return writeDouble(double(number));
    m_output.write(Marker3::Integer);
    writeNumber(number & 0x1fffffff);
}

void Writer3::writeDouble(double number) {
    m_output.write(Marker3::Double);
    m_output.write(number);
}

void Writer3::writeText(const QString &text) {
    const QByteArray utf8 = text.toUtf8();
    writeHead(utf8.size());
    m_output.append(utf8);
}

void Writer3::writeList(const QVariantList &items) {
    m_output.write(Marker3::Array);
    writeHead(items.size());
    writeHead(0); // no items with names
    for (const QVariant &item : items)
        write(item);
}

void Writer3::writeObject(const QVariantMap &members) {
    // An empty name marks the end of the members. So a member whose name is empty goes first, declared as
    // part of the class.
    const auto nameless = members.constFind(QString());
    m_output.write(Marker3::Object);
    writeNumber(nameless == members.cend() ? 0x0b : 0x1b); // 0 or 1 declared members; others follow by name
    writeText({});                                         // the class has no name
    if (nameless != members.cend()) {
        writeText({});
        write(*nameless);
    }
    for (auto member = members.cbegin(); member != members.cend(); ++member) {
        if (member == nameless)
            continue;
        writeText(member.key());
        write(member.value());
    }
    writeText({});
}

} // namespace palvant::amf
