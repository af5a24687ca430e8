#pragma once

#include "platform/amf/Writer3.h"

namespace palvant::amf {

// Writes AMF 0 values. What goes out as AMF 3 among them is for the caller to say, but for bytes, which AMF 0
// doesn't know.
class Writer0 {
public:
    explicit Writer0(Output &output) : m_output(output) {}

    void write(const QVariant &value);
    void write3(const QVariant &value);

private:
    void writeText(const QString &text);
    void writeObject(const QVariantMap &members);
    void writeList(const QVariantList &items);

    Output &m_output;
};

} // namespace palvant::amf
