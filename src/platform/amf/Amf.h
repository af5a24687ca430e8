#pragma once

#include <QByteArray>
#include <QVariant>

#include <optional>
#include <stdexcept>

// The two encodings of values on the line to the server. Values are plain ones: invalid (absent: null and
// undefined), bool, int, double, QString, QByteArray, QVariantList, QVariantMap (an object, whose class name
// is dropped) and QDateTime (in UTC). Any other kind can't be written: std::invalid_argument.
namespace palvant::amf {

// The bytes are broken, end early, or unfold into more than they justify.
class DecodeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The last of these: what is there is a beginning.
class EarlyEnd final : public DecodeError {
public:
    using DecodeError::DecodeError;
};

// AMF 3, one value. Integers beyond 29 bits go out as doubles.
QByteArray write3(const QVariant &value);
QVariant read3(const QByteArray &bytes);
// The same from a stored file, whose lists may be of any class.
QVariant read3File(const QByteArray &bytes);

// For programs that name the classes of their objects. A plain object has no class.
struct TypedObject {
    QString className;
    QVariantMap members;
};
QByteArray write3(const TypedObject &object);
// Takes the first value off the bytes. None if it is no object.
std::optional<TypedObject> takeObject3(QByteArrayView &bytes);

// AMF 0, any number of values in a row. It knows no integers, only doubles. Values may switch to AMF 3, as
// bytes do, which AMF 0 doesn't know either.
QByteArray write0(const QVariantList &values);
QVariantList read0(const QByteArray &bytes);

// For command messages of the AMF 3 type: plain values as AMF 0, lists, objects and bytes switch to AMF 3.
// Read them with read0.
QByteArray writeMixed(const QVariantList &values);

} // namespace palvant::amf
