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
    // In network order.
    template<class Number>
    void write(Number number) {
        const Number swapped = qToBigEndian(number);
        bytes_.append(reinterpret_cast<const char *>(&swapped), sizeof(Number));
    }
    void write(Marker0 marker) { write(quint8(marker)); }
    void write(Marker3 marker) { write(quint8(marker)); }
    void writeDate(const QDateTime &date) {
        write(date.isValid() ? double(date.toMSecsSinceEpoch()) : std::numeric_limits<double>::quiet_NaN());
    }
    void append(QByteArrayView bytes) { bytes_.append(bytes); }

    QByteArray take() { return std::move(bytes_); }

private:
    QByteArray bytes_;
};

} // namespace palvant::amf
