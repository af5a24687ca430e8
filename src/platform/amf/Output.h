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
        qToBigEndian(number, room(sizeof(Number)));
    }
    void write(Marker0 marker) { write(quint8(marker)); }
    void write(Marker3 marker) { write(quint8(marker)); }
    void writeDate(const QDateTime &date) {
        write(date.isValid() ? double(date.toMSecsSinceEpoch()) : std::numeric_limits<double>::quiet_NaN());
    }
    void append(const QByteArray &bytes) { std::copy(bytes.begin(), bytes.end(), room(bytes.size())); }

    QByteArray take() {
        bytes_.truncate(size_);
        return std::move(bytes_);
    }

private:
    // Where the next bytes go, so many of them.
    char *room(qsizetype size) {
        if (bytes_.size() - size_ < size)
            bytes_.resize(std::max(size_ + size, 2 * bytes_.size()));
        char *next = bytes_.data() + size_;
        size_ += size;
        return next;
    }

    QByteArray bytes_{64, Qt::Uninitialized};
    qsizetype size_ = 0;
};

} // namespace palvant::amf
