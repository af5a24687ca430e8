#include "platform/rtmp/Command.h"

#include "platform/amf/Amf.h"

namespace palvant::rtmp {

QVariantList readValues(const Message &message) {
    // A message of an AMF 3 type can begin with a zero. Its values are then AMF 0, until one switches to
    // AMF 3.
    const bool marked = (message.type == MessageType::Data3 || message.type == MessageType::Command3) &&
                        message.body.startsWith('\0');
    return amf::read0(marked ? message.body.mid(1) : message.body);
}

Command Command::read(const Message &message) {
    const QVariantList values = readValues(message);
    const double number = values.value(1).toDouble();
    return {values.value(0).toString(), number > 0 ? number : 0, values.value(2), values.mid(3),
            message.stream};
}

Message Command::write(Encoding encoding) const {
    const QVariantList values = QVariantList{name, number, object} + arguments;
    if (encoding == Encoding::Amf0)
        return {MessageType::Command0, 0, amf::write0(values), stream};
    return {MessageType::Command3, 0, '\0' + amf::writeMixed(values), stream};
}

} // namespace palvant::rtmp
