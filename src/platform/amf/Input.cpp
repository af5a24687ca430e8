#include "platform/amf/Input.h"

#include <algorithm>
#include <cmath>

namespace palvant::amf {

namespace {

constexpr double LastDate = 8.64e15; // 100 million days on either side of 1970

} // namespace

bool Input::skip(quint8 byte) {
    const bool found = !atEnd() && quint8(*next_) == byte;
    next_ += found;
    return found;
}

QDateTime Input::readDate() {
    const auto time = read<double>();
    return std::abs(time) <= LastDate ? QDateTime::fromMSecsSinceEpoch(qint64(time), Qt::UTC) : QDateTime();
}

void Input::repeat(Extent extent) {
    repeated_ += extent.size;
    if (repeated_ > std::max<qsizetype>(MaxRepeated, 8 * (end_ - begin_)))
        throw DecodeError("references unfold into too much");
    deepest_ = std::max(deepest_, depth_ + extent.height);
    if (deepest_ > MaxDepth)
        throw DecodeError("nested too deeply");
}

Input::Level::Level(Input &input) : input_(input), start_(input.size()), outerDeepest_(input.deepest_) {
    input_.deepest_ = ++input_.depth_;
    if (input_.depth_ > MaxDepth)
        throw DecodeError("nested too deeply");
}

Input::Level::~Level() {
    --input_.depth_;
    input_.deepest_ = std::max(input_.deepest_, outerDeepest_);
}

Input::Extent Input::Level::extent() const {
    return {input_.size() - start_, input_.deepest_ - input_.depth_ + 1};
}

} // namespace palvant::amf
