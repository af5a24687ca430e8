#pragma once

#include "lib/records/BaseProxyObject.h"

namespace palvant {

// The participant's small choices, kept from one run to the next: named records of values, each of which
// keeps its kind (flag, integer, real number, text). All reads go through copies in memory:
// getPropertyByPath(record, key).
class Cookies final : public BaseProxyObject {
public:
    static Cookies &instance();
    static Cookies &i() { return instance(); }
    // Reads what is stored.
    Cookies();

    void setCookies(const QString &record, const QString &key, const QVariant &value);
    // Makes the copy anew from the stored record.
    void getCookies(const QString &record);
    // From the disk only: the copy stays as it was.
    void deleteCookies(const QString &record);
    QVariantMap stored(const QString &record) const { return m_stored.value(record); }
    qsizetype getCookiesSize(const QString &record) const;

private:
    void save() const;

    QHash<QString, QVariantMap> m_stored;
};

} // namespace palvant
