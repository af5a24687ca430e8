#pragma once

#include "platform/amf/Amf.h"

#include <QDateTime>
#include <QtEndian>

namespace palvant::amf {

// Reads encoded bytes from front to back, and refuses bytes that would unfold into far too much.
//
// A reference is a few bytes that make a whole value appear again. The memory for the value is shared, but
// printing or changing it takes time at each place where it appears. So size and depth are counted as if each
// value were written out at each of its places.
class Input {
public:
    static constexpr int MaxDepth = 100;
    static constexpr qsizetype MaxRepeated = 16 << 20; // or eight times the bytes' size, if that is more

    struct Extent {
        qsizetype size = 0;
        int height = 0;
    };
    class Level;

    explicit Input(QByteArrayView bytes) : m_begin(bytes.begin()), m_next(m_begin), m_end(bytes.end()) {}

    bool atEnd() const { return m_next == m_end; }
    QByteArrayView rest() const { return {m_next, m_end}; }

    // Reads a number in network order.
    template<class Number>
    Number read() {
        return qFromBigEndian<Number>(take(sizeof(Number)).data());
    }

    QByteArrayView take(quint32 size) {
        const char *from = m_next;
        m_next += checked(size);
        return {from, m_next};
    }

    // Returns the count. Throws if the bytes that are left can't hold so many items.
    quint32 checked(quint32 count, int bytesEach = 1) const {
        if (count > (m_end - m_next) / bytesEach)
            throw EarlyEnd("a length or count goes beyond the end of the data");
        return count;
    }

    // Skips the next byte if it has this value, and tells whether it did.
    bool skip(quint8 byte);

    // Reads the milliseconds since 1970 in UTC. The date is invalid if it is too far away for a calendar.
    QDateTime readDate();

    // The size of all that was read so far, with each repeated value counted again.
    qsizetype size() const { return m_next - m_begin + m_repeated; }

    // Counts a value that was read before and appears again.
    void repeat(Extent extent);

private:
    const char *m_begin;
    const char *m_next;
    const char *m_end;
    qsizetype m_repeated = 0;
    int m_depth = 0;
    int m_deepest = 0; // since the current level began
};

// Exists while one level of nesting is being read.
class Input::Level {
public:
    explicit Level(Input &input);
    ~Level();
    Q_DISABLE_COPY_MOVE(Level)

    // How much was read in this level, and how deep it is.
    Extent extent() const;

private:
    Input &m_input;
    const qsizetype m_start;
    const int m_outerDeepest;
};

} // namespace palvant::amf
