#include "core/access/ExtendedAccessStrategy.h"

#include "lib/log/Errors.h"

namespace palvant {

ExtendedAccessStrategy::ExtendedAccessStrategy(std::vector<ParametersObject> objects, Operation operation,
                                               const QStringList &fields)
    : BasicAccessStrategy(fields), m_operation(operation) {
    for (const ParametersObject &object : objects) {
        for (const QString &name : object.properties) {
            m_flags.push_back(object.instance->field(name));
            if (!m_flags.back())
                throw Error("A rule over a field that is not there: " + name);
        }
        connect(object.instance, &Record::fieldChanged, this, [this, names = object.properties](auto &name) {
            if (names.contains(name))
                evaluate();
        });
        connect(object.instance, &QObject::destroyed, this, [this] { delete this; });
    }
    evaluate();
}

void ExtendedAccessStrategy::evaluate() {
    const auto isTrue = [](const FieldBase *flag) { return flag->isTrue(); };
    setAccess(m_operation == CONJUNCTION ? std::ranges::all_of(m_flags, isTrue)
                                         : std::ranges::any_of(m_flags, isTrue));
}

} // namespace palvant
