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

    explicit Input(QByteArrayView bytes) : begin_(bytes.begin()), next_(begin_), end_(bytes.end()) {}

    bool atEnd() const { return next_ == end_; }

    // The next number, in network order.
    template<class Number>
    Number read() {
        return qFromBigEndian<Number>(take(sizeof(Number)).data());
    }

    QByteArrayView take(quint32 size) {
        const char *from = next_;
        next_ += checked(size);
        return {from, next_};
    }

    // Gives the count back if so many items, of at least this many bytes each, can still follow.
    quint32 checked(quint32 count, int bytesEach = 1) const {
        if (count > (end_ - next_) / bytesEach)
            throw DecodeError("a length or count goes beyond the end of the data");
        return count;
    }

    // Passes over the next byte if it is this one.
    bool skip(quint8 byte);

    // Milliseconds since 1970 in UTC; an invalid date if no calendar goes that far.
    QDateTime readDate();

    // What was read so far, written out.
    qsizetype size() const { return next_ - begin_ + repeated_; }

    // Something that was read before appears again.
    void repeat(Extent extent);

private:
    const char *begin_;
    const char *next_;
    const char *end_;
    qsizetype repeated_ = 0;
    int depth_ = 0;
    int deepest_ = 0; // since the current level began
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
    Input &input_;
    const qsizetype start_;
    const int outerDeepest_;
};

} // namespace palvant::amf
