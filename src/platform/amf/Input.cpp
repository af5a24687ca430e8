#include "platform/amf/Input.h"

#include <algorithm>
#include <cmath>

namespace palvant::amf {

namespace {

constexpr double LastDate = 8.64e15; // 100 million days on either side of 1970

} // namespace

bool Input::skip(quint8 byte) {
    const bool found = !atEnd() && quint8(*m_next) == byte;
    m_next += found;
    return found;
}

QDateTime Input::readDate() {
    const auto time = read<double>();
    return std::abs(time) <= LastDate ? QDateTime::fromMSecsSinceEpoch(qint64(time), Qt::UTC) : QDateTime();
}

void Input::repeat(Extent extent) {
    m_repeated += extent.size;
    if (m_repeated > std::max<qsizetype>(MaxRepeated, 8 * (m_end - m_begin)))
        throw DecodeError("references unfold into too much");
    m_deepest = std::max(m_deepest, m_depth + extent.height);
    if (m_deepest > MaxDepth)
        throw DecodeError("nested too deeply");
}

Input::Level::Level(Input &input) : m_input(input), m_start(input.size()), m_outerDeepest(input.m_deepest) {
    m_input.m_deepest = ++m_input.m_depth;
    if (m_input.m_depth > MaxDepth)
        throw DecodeError("nested too deeply");
}

Input::Level::~Level() {
    --m_input.m_depth;
    m_input.m_deepest = std::max(m_input.m_deepest, m_outerDeepest);
}

Input::Extent Input::Level::extent() const {
    return {m_input.size() - m_start, m_input.m_deepest - m_input.m_depth + 1};
}

} // namespace palvant::amf
