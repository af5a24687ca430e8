#pragma once

#include "platform/amf/Reader3.h"

namespace palvant::amf {

// Reads AMF 0 values that share their table of references, and the AMF 3 values among them.
class Reader0 {
public:
    explicit Reader0(Input &input) : m_input(input), m_objects(input), m_reader3(input) {}

    QVariant read();

private:
    QString readText();
    QVariantMap readObject();
    QVariant readNamedArray();
    QVariantList readArray();

    Input &m_input;
    Objects m_objects;
    Reader3 m_reader3;
};

} // namespace palvant::amf
