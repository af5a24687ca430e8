#pragma once

#include "platform/amf/Markers.h"

#include <QByteArray>
#include <QDateTime>
#include <QtEndian>

#include <limits>

namespace palvant::amf {

// Encoded bytes, written one after another.
class Output {
public:
    // Writes a number in network order.
    template<class Number>
    void write(Number number) {
        qToBigEndian(number, room(sizeof(Number)));
    }
    void write(Marker0 marker) { write(quint8(marker)); }
    void write(Marker3 marker) { write(quint8(marker)); }
    void writeDate(const QDateTime &date) {
        write(date.isValid() ? double(date.toMSecsSinceEpoch()) : std::numeric_limits<double>::quiet_NaN());
    }
    void append(const QByteArray &bytes) { std::copy(bytes.begin(), bytes.end(), room(bytes.size())); }

    QByteArray take() {
        m_bytes.truncate(m_size);
        return std::move(m_bytes);
    }

private:
    // Makes room for so many bytes and returns the place for them.
    char *room(qsizetype size) {
        if (m_bytes.size() - m_size < size)
            m_bytes.resize(std::max(m_size + size, 2 * m_bytes.size()));
        char *next = m_bytes.data() + m_size;
        m_size += size;
        return next;
    }

    QByteArray m_bytes{64, Qt::Uninitialized};
    qsizetype m_size = 0;
};

} // namespace palvant::amf
