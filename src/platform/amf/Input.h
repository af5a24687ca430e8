#pragma once

#include "platform/amf/Amf.h"

#include <QDateTime>
#include <QtEndian>

namespace palvant::amf {

// Encoded bytes, read from front to back, and the bounds that hold for all that is read from them.
//
// A reference makes a value appear again at no cost. Whoever prints, copies or destroys the result pays for
// each appearance, so size and depth count as if everything were written out.
class Input {
public:
    static constexpr int MaxDepth = 100;
    static constexpr qsizetype MaxRepeated = 16 << 20; // or eight times the bytes, if that is more

    struct Extent {
        qsizetype size = 0;
        int height = 0;
    };
    class Level;

    explicit Input(QByteArrayView bytes) : m_begin(bytes.begin()), m_next(m_begin), m_end(bytes.end()) {}

    bool atEnd() const { return m_next == m_end; }
    QByteArrayView rest() const { return {m_next, m_end}; }

    // The next number, in network order.
    template<class Number>
    Number read() {
        return qFromBigEndian<Number>(take(sizeof(Number)).data());
    }

    QByteArrayView take(quint32 size) {
        const char *from = m_next;
        m_next += checked(size);
        return {from, m_next};
    }

    // Gives the count back if so many items, of at least this many bytes each, can still follow.
    quint32 checked(quint32 count, int bytesEach = 1) const {
        if (count > (m_end - m_next) / bytesEach)
            throw EarlyEnd("a length or count goes beyond the end of the data");
        return count;
    }

    // Passes over the next byte if it is this one.
    bool skip(quint8 byte);

    // Milliseconds since 1970 in UTC; an invalid date if no calendar goes that far.
    QDateTime readDate();

    // What was read so far, written out.
    qsizetype size() const { return m_next - m_begin + m_repeated; }

    // Something that was read before appears again.
    void repeat(Extent extent);

private:
    const char *m_begin;
    const char *m_next;
    const char *m_end;
    qsizetype m_repeated = 0;
    int m_depth = 0;
    int m_deepest = 0; // since the current level began
};

// One level of nesting, for as long as it is being read.
class Input::Level {
public:
    explicit Level(Input &input);
    ~Level();
    Q_DISABLE_COPY_MOVE(Level)

    // What was read in it.
    Extent extent() const;

private:
    Input &m_input;
    const qsizetype m_start;
    const int m_outerDeepest;
};

} // namespace palvant::amf
