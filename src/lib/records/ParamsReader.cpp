#include "lib/records/ParamsReader.h"

#include <cmath>
#include <limits>

namespace palvant {

namespace {

// A list of plain values may be shorter than its count says. Up to this many values are then added at its
// end, which are invalid QVariants.
constexpr qsizetype MISSING_VALUES = 1000;

constexpr double GREATEST_WHOLE = 0x1p53; // above it, a double can't hold every integer

[[noreturn]] void throwArgumentError() {
    throw ArgumentError("Parameter isn't correct, please check order of the params");
}

} // namespace

std::optional<qint64> toLong(const QVariant &value) {
    if (value.typeId() == QMetaType::Int)
        return *static_cast<const int *>(value.constData());
    if (value.typeId() != QMetaType::Double)
        return {};
    const double real = *static_cast<const double *>(value.constData());
    if (std::abs(real) > GREATEST_WHOLE || real != std::trunc(real))
        return {};
    return qint64(real);
}

std::optional<int> toInteger(const QVariant &value) {
    const std::optional<qint64> whole = toLong(value);
    return whole && *whole == int(*whole) ? std::optional<int>(*whole) : std::nullopt;
}

void ParamsReader::setParamsList(QVariantList values) {
    m_values = std::move(values);
    m_at = 0;
}

const QVariant &ParamsReader::take() {
    static const QVariant absent;
    return m_at < m_values.size() ? m_values.at(m_at++) : absent;
}

int ParamsReader::readInt() {
    const std::optional<int> value = toInteger(take());
    if (!value)
        throwArgumentError();
    return *value;
}

qint64 ParamsReader::readLong() {
    const std::optional<qint64> value = toLong(take());
    if (!value)
        throwArgumentError();
    return *value;
}

void ParamsReader::writeLong(qint64 value) {
    if (value == int(value))
        writeInt(int(value));
    else
        writeNumber(double(value));
}

bool ParamsReader::readBoolean() {
    const QVariant &value = take();
    if (value.typeId() != QMetaType::Bool)
        throwArgumentError();
    return value.toBool();
}

double ParamsReader::readNumber() {
    const QVariant &value = take();
    if (value.typeId() != QMetaType::Double && value.typeId() != QMetaType::Int)
        throwArgumentError();
    return value.toDouble();
}

QString ParamsReader::readString() {
    return readOptionalString().value_or(QString());
}

std::optional<QString> ParamsReader::readOptionalString() {
    const QVariant &value = take();
    if (value.typeId() != QMetaType::QString)
        return {};
    const auto &text = *static_cast<const QString *>(value.constData());
    return text.isNull() ? QString("") : text;
}

QString ParamsReader::unModifyingReadString() const {
    if (valuesLeft() == 0 || m_values.at(m_at).typeId() != QMetaType::QString)
        throwArgumentError();
    return m_values.at(m_at).toString();
}

std::optional<QByteArray> ParamsReader::readByteArray() {
    const QVariant &value = take();
    if (value.typeId() != QMetaType::QByteArray)
        return {};
    return value.toByteArray();
}

QVariantList ParamsReader::readIndefiniteArray() {
    const int count = readCount(MISSING_VALUES);
    QVariantList values = m_values.mid(m_at, count);
    m_at += values.size();
    values.resize(count);
    return values;
}

void ParamsReader::writeIndefiniteArray(const QVariantList &values) {
    writeInt(int(values.size()));
    m_values += values;
}

int ParamsReader::readCount(qsizetype missing) {
    const int count = readInt();
    if (count > valuesLeft() + missing)
        throwArgumentError();
    return std::max(count, 0);
}

} // namespace palvant
