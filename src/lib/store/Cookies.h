#pragma once

#include "lib/records/BaseProxyObject.h"

namespace palvant {

// The participant's small settings, which are there again after the next start. They are grouped in records.
// Each value keeps its type: flag, integer, real number or text. Read a value with getPropertyByPath(record,
// key), which looks into a copy in memory.
class Cookies final : public BaseProxyObject {
public:
    static Cookies &instance();
    static Cookies &i() { return instance(); }
    // Reads the file with the stored records.
    Cookies();

    void setCookies(const QString &record, const QString &key, const QVariant &value);
    // Copies the stored record into memory again.
    void getCookies(const QString &record);
    // Deletes the stored record. Its copy in memory stays.
    void deleteCookies(const QString &record);
    QVariantMap stored(const QString &record) const { return m_stored.value(record); }
    qsizetype getCookiesSize(const QString &record) const;

private:
    void save() const;

    QHash<QString, QVariantMap> m_stored;
};

} // namespace palvant
