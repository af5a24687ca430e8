#pragma once

#include "platform/amf/Amf.h"
#include "platform/amf/Output.h"

#include <QVariant>

namespace palvant::amf {

// Writes AMF 3 values. It never writes a reference to an earlier value: in some peers the values of one
// message share their tables of references, in others they don't, and without references both read the same.
class Writer3 {
public:
    explicit Writer3(Output &output) : m_output(output) {}

    void write(const QVariant &value);
    void write(const TypedObject &object);

private:
    void writeNumber(quint32 number);
    void writeHead(qsizetype size);
    void writeInteger(qint64 number);
    void writeDouble(double number);
    void writeText(const QString &text);
    void writeList(const QVariantList &items);
    void writeObject(const QVariantMap &members);

    Output &m_output;
};

} // namespace palvant::amf
