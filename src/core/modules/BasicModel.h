#pragma once

#include "lib/records/Record.h"

#include <QVariantMap>

namespace palvant {

// The data of a module. Its flags are fields, so that views can follow them.
class BasicModel : public Record {
    Q_OBJECT

public:
    // Whether the module has all of its first data.
    Field<bool> initialized{this, "initialized"};

    // Stores the start parameters of the room. A subclass that needs some of them calls this function first,
    // and then reads them from params().
    virtual void setParams(const QVariantMap &params) { m_params = params; }

    // Tells that the module has all of its first data. A second call does nothing, unless `force` is set.
    void initializeComplete(bool force = false);

    // Called when the participant leaves the room. A subclass deletes its data here, and also calls this
    // function.
    virtual void clearModel() { initialized = false; }

signals:
    void initializeCompleted();

protected:
    const QVariantMap &params() const { return m_params; }
    // A start parameter as a text, which is empty if there is no such parameter.
    QString param(const QString &name) const { return m_params.value(name).toString(); }

private:
    QVariantMap m_params;
};

} // namespace palvant
