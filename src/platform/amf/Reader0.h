#pragma once

#include "platform/amf/Reader3.h"

namespace palvant::amf {

// Reads the AMF 0 values of one message, and the AMF 3 values among them. They share one table of references.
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
