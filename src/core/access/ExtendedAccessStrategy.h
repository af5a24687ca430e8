#pragma once

#include "core/access/BasicAccessStrategy.h"
#include "lib/records/Record.h"

#include <memory>

namespace palvant {

// What a rule depends on: flags of one record. Those of a right are its value.
struct ParametersObject {
    explicit(false) ParametersObject(const Record *record, QStringList names = {"value"})
        : instance(record), properties(std::move(names)) {}
    template<class Kind>
    explicit(false) ParametersObject(const std::shared_ptr<Kind> &record, QStringList names = {"value"})
        : ParametersObject(record.get(), std::move(names)) {}

    const Record *instance;
    QStringList properties;
};

// A rule over one or more flags. It ends with the first of the records that does.
class ExtendedAccessStrategy final : public BasicAccessStrategy {
public:
    // All flags are true, or any of them.
    enum Operation { CONJUNCTION, DISJUNCTION };

    // Binds no property: the rule only switches triggerable views.
    static inline const QStringList TRIGER_FIELD_ONLY = {};

    explicit ExtendedAccessStrategy(std::vector<ParametersObject> objects, Operation operation = CONJUNCTION,
                                    const QStringList &fields = SHOWN);

private:
    void evaluate();

    const Operation m_operation;
    std::vector<const FieldBase *> m_flags;
};

} // namespace palvant
