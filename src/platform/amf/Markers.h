#pragma once

#include <QtGlobal>

namespace palvant::amf {

// The byte before each value that tells its type.
enum class Marker0 : quint8 {
    Number = 0x00,
    Boolean = 0x01,
    Text = 0x02,
    Object = 0x03,
    Null = 0x05,
    Undefined = 0x06,
    Reference = 0x07,
    NamedArray = 0x08,
    ObjectEnd = 0x09,
    Array = 0x0a,
    Date = 0x0b,
    LongText = 0x0c,
    Unsupported = 0x0d,
    Xml = 0x0f,
    TypedObject = 0x10,
    Amf3 = 0x11,
};

enum class Marker3 : quint8 {
    Undefined = 0x00,
    Null = 0x01,
    False = 0x02,
    True = 0x03,
    Integer = 0x04,
    Double = 0x05,
    Text = 0x06,
    XmlDocument = 0x07,
    Date = 0x08,
    Array = 0x09,
    Object = 0x0a,
    Xml = 0x0b,
    Bytes = 0x0c,
    IntVector = 0x0d,
    UIntVector = 0x0e,
    DoubleVector = 0x0f,
    ObjectVector = 0x10,
    Dictionary = 0x11,
};

} // namespace palvant::amf
