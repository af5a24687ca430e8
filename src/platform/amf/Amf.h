#pragma once

#include <QByteArray>
#include <QVariant>

#include <optional>
#include <stdexcept>

// AMF 0 and AMF 3, in which values travel to the server and back. These types can be written: bool, int,
// double, QString, QByteArray, QVariantList, QVariantMap and QDateTime (in UTC). An invalid QVariant stands
// for null and undefined. Any other type throws std::invalid_argument. When an object is read, the name of
// its class is lost.
namespace palvant::amf {

// The bytes are damaged, or end too early, or a few of them unfold into far too much.
class DecodeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The bytes end too early: what is there may be the beginning of a value.
class EarlyEnd final : public DecodeError {
public:
    using DecodeError::DecodeError;
};

// One value in AMF 3. An integer of more than 29 bits is written as a double.
QByteArray write3(const QVariant &value);
QVariant read3(const QByteArray &bytes);
// Reads a value from a stored file, in which lists can have a class of any name.
QVariant read3File(const QByteArray &bytes);

// An object together with the name of its class, for peers that need to know it.
struct TypedObject {
    QString className;
    QVariantMap members;
};
QByteArray write3(const TypedObject &object);
// Reads the first value and removes it from the bytes. Returns nothing if the value isn't an object.
std::optional<TypedObject> takeObject3(QByteArrayView &bytes);

// Any number of values in AMF 0, one after another. AMF 0 has no integers: they are written as doubles. It
// has no bytes either: they are written in AMF 3, and read0 understands both.
QByteArray write0(const QVariantList &values);
QVariantList read0(const QByteArray &bytes);

// For command messages of the AMF 3 type: lists, objects, dates and bytes are written in AMF 3, all other
// values in AMF 0. read0 reads them.
QByteArray writeMixed(const QVariantList &values);

} // namespace palvant::amf
