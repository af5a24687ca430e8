#pragma once

#include "lib/records/Record.h"

#include <QVariantMap>

namespace palvant {

// What a module knows. Its flags are fields, so that views can follow them.
class BasicModel : public Record {
    Q_OBJECT

public:
    // The first data is complete.
    Field<bool> initialized{this, "initialized"};

    // Takes the start parameters of the room. A model that reads some calls this first and finds them in
    // `params`.
    virtual void setParams(const QVariantMap &params) { m_params = params; }

    // The first data is complete: said once, and again only by force.
    void initializeComplete(bool force = false);

    // The room is left. A model that holds data drops it, and calls this too.
    virtual void clearModel() { initialized = false; }

signals:
    void initializeCompleted();

protected:
    const QVariantMap &params() const { return m_params; }
    // The text of a start parameter; empty when it is missing.
    QString param(const QString &name) const { return m_params.value(name).toString(); }

private:
    QVariantMap m_params;
};

} // namespace palvant
