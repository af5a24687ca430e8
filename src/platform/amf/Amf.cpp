#include "platform/amf/Amf.h"

#include "platform/amf/Reader0.h"
#include "platform/amf/Writer0.h"

namespace palvant::amf {

namespace {

// Whether all peers read such a value in AMF 0 in the same way.
bool isPlain(const QVariant &value) {
    switch (value.typeId()) {
    case QMetaType::QByteArray:
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
    case QMetaType::QVariantMap:
    case QMetaType::QDateTime:
        return false;
    }
    return true;
}

} // namespace

QByteArray write3(const QVariant &value) {
    Output output;
    Writer3(output).write(value);
    return output.take();
}

static QVariant read3(const QByteArray &bytes, Reader3::Lists lists) {
    Input input(bytes);
    QVariant value = Reader3(input, lists).read();
    if (!input.atEnd())
        throw DecodeError("more than one value");
    return value;
}

QVariant read3(const QByteArray &bytes) {
    return read3(bytes, Reader3::Lists::Known);
}

QVariant read3File(const QByteArray &bytes) {
    return read3(bytes, Reader3::Lists::OfAnyClass);
}

QByteArray write3(const TypedObject &object) {
    Output output;
    Writer3(output).write(object);
    return output.take();
}

std::optional<TypedObject> takeObject3(QByteArrayView &bytes) {
    const bool isObject = !bytes.isEmpty() && Marker3(bytes.front()) == Marker3::Object;
    Input input(bytes);
    Reader3 reader(input);
    const QVariant value = reader.read();
    bytes = input.rest();
    if (!isObject || value.typeId() != QMetaType::QVariantMap)
        return {};
    return TypedObject{reader.className(), value.toMap()};
}

QByteArray write0(const QVariantList &values) {
    Output output;
    for (const QVariant &value : values)
        Writer0(output).write(value);
    return output.take();
}

QVariantList read0(const QByteArray &bytes) {
    Input input(bytes);
    Reader0 reader(input);
    QVariantList values;
    while (!input.atEnd())
        values.append(reader.read());
    return values;
}

QByteArray writeMixed(const QVariantList &values) {
    Output output;
    Writer0 writer(output);
    for (const QVariant &value : values)
        isPlain(value) ? writer.write(value) : writer.write3(value);
    return output.take();
}

} // namespace palvant::amf
