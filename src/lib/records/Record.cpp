#include "lib/records/Record.h"

namespace palvant {

FieldBase *Record::field(QStringView name) const {
    for (FieldBase *one = m_lastField; one; one = one->m_before) {
        if (name == QLatin1StringView(one->m_name))
            return one;
    }
    return nullptr;
}

} // namespace palvant
