#pragma once

#include "platform/amf/Amf.h"

#include <QDateTime>
#include <QtEndian>

#include <algorithm>
#include <cmath>

namespace palvant::amf {

// Encoded bytes, read from front to back, and the bounds that hold for all that is read from them.
//
// References make a value appear again at no cost. Whoever walks, prints or destroys the result pays for each
// appearance, so both depth and size are counted as if everything were written out.
class Input {
public:
    static constexpr int MaxDepth = 100;
    static constexpr qsizetype MaxRepeated = 16 << 20; // or eight times the bytes, if that is more

    // How far a value reaches, written out.
    struct Extent {
        qsizetype size = 0;
        int height = 0;
    };

    // One level of nesting, for as long as it is being read.
    class Level {
    public:
        explicit Level(Input &input)
            : input_(input), start_(input.unfolded()), outerDeepest_(input.deepest_) {
            if (++input.depth_ > MaxDepth)
                throw DecodeError("nested too deeply");
            input.deepest_ = input.depth_;
        }
        ~Level() {
            --input_.depth_;
            input_.deepest_ = std::max(input_.deepest_, outerDeepest_);
        }
        Q_DISABLE_COPY_MOVE(Level)

        Extent extent() const { return {input_.unfolded() - start_, input_.deepest_ - input_.depth_ + 1}; }

    private:
        Input &input_;
        qsizetype start_;
        int outerDeepest_;
    };

    explicit Input(QByteArrayView bytes) : next_(bytes.begin()), begin_(bytes.begin()), end_(bytes.end()) {}

    bool atEnd() const { return next_ == end_; }

    // The next number, in network order.
    template<class Number>
    Number read() {
        return qFromBigEndian<Number>(take(sizeof(Number)).data());
    }

    // Passes over the next byte if it is this one.
    bool skip(quint8 byte) {
        const bool found = !atEnd() && quint8(*next_) == byte;
        next_ += found;
        return found;
    }

    QByteArrayView take(quint32 size) {
        const char *from = next_;
        next_ += checked(size);
        return {from, next_};
    }

    // Milliseconds since 1970 in UTC. What no calendar holds becomes an invalid date.
    QDateTime readDate() {
        const double time = read<double>();
        return std::abs(time) <= 8.64e15 ? QDateTime::fromMSecsSinceEpoch(qint64(time), Qt::UTC)
                                         : QDateTime();
    }

    // Gives the count back when that many items of at least so many bytes can still follow.
    quint32 checked(quint32 count, int bytesEach = 1) const {
        if (count > (end_ - next_) / bytesEach)
            throw DecodeError("a length or count is beyond the end of the data");
        return count;
    }

    // Something that was read before appears again.
    void repeat(Extent extent) {
        repeated_ += extent.size;
        if (repeated_ > std::max<qsizetype>(MaxRepeated, 8 * (end_ - begin_)))
            throw DecodeError("references unfold into too much");
        if (depth_ + extent.height > MaxDepth)
            throw DecodeError("nested too deeply");
        deepest_ = std::max(deepest_, depth_ + extent.height);
    }

    // How much was read so far, written out.
    qsizetype unfolded() const { return next_ - begin_ + repeated_; }

private:
    const char *next_;
    const char *begin_;
    const char *end_;
    qsizetype repeated_ = 0;
    int depth_ = 0;
    int deepest_ = 0; // reached within the current level
};

} // namespace palvant::amf
