#pragma once

#include "platform/amf/Reader3.h"

namespace palvant::amf {

// Reads AMF 0 values that share their table of references, and the AMF 3 values among them.
class Reader0 {
public:
    explicit Reader0(Input &input) : input_(input), objects_(input), reader3_(input) {}

    QVariant read();

private:
    QString readText();
    QVariantMap readObject();
    QVariant readNamedArray();
    QVariantList readArray();

    Input &input_;
    Objects objects_;
    Reader3 reader3_;
};

} // namespace palvant::amf
