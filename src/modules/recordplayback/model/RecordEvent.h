#pragma once

#include <QVariantList>

namespace palvant::recordplayback {

// A recorded call of the server.
struct RecordEvent {
    double eventTime = 0; // milliseconds from the start of the recording
    QVariantList params;  // the module, the command, and its arguments
};

} // namespace palvant::recordplayback
