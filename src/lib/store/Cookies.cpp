#include "lib/store/Cookies.h"

#include "lib/store/Storage.h"

#include <QCborMap>

namespace palvant {

namespace {

const QString FILE_NAME = "cookies.cbor";

// CBOR has one type for all integers. Those that fit into an int become one again.
QVariant valueOf(const QCborValue &stored) {
    const qint64 number = stored.toInteger();
    const bool isInt = stored.isInteger() && number == qint64(int(number));
    return isInt ? QVariant(int(number)) : stored.toVariant();
}

} // namespace

Cookies &Cookies::instance() {
    static Cookies store;
    return store;
}

Cookies::Cookies() {
    const auto content = Storage::read(FILE_NAME);
    if (!content)
        return;
    QCborParserError error;
    const QCborValue root = QCborValue::fromCbor(*content, &error);
    if (error.error != QCborError::NoError || error.offset != content->size() || !root.isMap()) {
        Storage::putAside(FILE_NAME);
        return;
    }
    for (const auto &record : root.toMap()) {
        QVariantMap &values = m_stored[record.first.toString()];
        for (const auto &value : record.second.toMap())
            values.insert(value.first.toString(), valueOf(value.second));
        getCookies(record.first.toString());
    }
}

void Cookies::setCookies(const QString &record, const QString &key, const QVariant &value) {
    m_stored[record].insert(key, value);
    save();
    getCookies(record);
}

void Cookies::getCookies(const QString &record) {
    const auto copy = std::make_shared<BaseProxyObject>();
    for (const auto &[key, value] : m_stored.value(record).asKeyValueRange())
        copy->write(key, value);
    write(record, QVariant::fromValue(copy));
}

void Cookies::deleteCookies(const QString &record) {
    m_stored.remove(record);
    save();
}

qsizetype Cookies::getCookiesSize(const QString &record) const {
    return QCborMap::fromVariantMap(m_stored.value(record)).toCborValue().toCbor().size();
}

void Cookies::save() const {
    QCborMap root;
    for (const auto &[record, values] : m_stored.asKeyValueRange())
        root.insert(record, QCborMap::fromVariantMap(values));
    Storage::write(FILE_NAME, root.toCborValue().toCbor());
}

} // namespace palvant
