#pragma once

#include "core/events/RecordErrorEvent.h"
#include "modules/record/RecorderEvent.h"

#include <QObject>

namespace palvant::recordplayback {

// Prints notices for the program that has started this one: those for a recorder, and why a recording can't
// be opened. Each notice is a line with its type and its info.
class RecorderOutput final : public QObject {
    Q_OBJECT

public:
    explicit RecorderOutput(QObject *parent);

private:
    void tell(const record::RecorderEvent &event) { write(event.type(), event.info()); }
    void tellError(const RecordErrorEvent &event) { write(event.type(), event.value()); }
    static void write(const QString &type, const QString &info);
};

} // namespace palvant::recordplayback
