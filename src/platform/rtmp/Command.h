#pragma once

#include "platform/rtmp/Message.h"

#include <QVariant>

namespace palvant::rtmp {

// The values in a data or command message. Throws amf::DecodeError
QVariantList readValues(const Message &message);

// A remote call, or the answer to one.
struct Command {
    QString name;
    double number = 0; // a call and its answer have the same; 0: no answer is wanted
    QVariant object;   // hardly used, except by the connect request
    QVariantList arguments;
    quint32 stream = 0;

    enum class Encoding { Amf0, Amf3 };

    static Command read(const Message &message);
    Message write(Encoding encoding) const;
};

} // namespace palvant::rtmp
