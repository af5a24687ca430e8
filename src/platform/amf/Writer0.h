#pragma once

#include "platform/amf/Writer3.h"

namespace palvant::amf {

// Writes AMF 0 values. The caller decides which values are written in AMF 3 instead; only bytes always are,
// since AMF 0 has no type for them.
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
