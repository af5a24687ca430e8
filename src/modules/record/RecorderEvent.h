#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant::record {

// Tells a recorder outside of this program what can be seen and heard.
class RecorderEvent final : public BasicEvent {
public:
    static inline const QString RECORDER_COMMAND = "recorederEventRecorderCommand"; // a film goes on or stops
    static inline const QString RECORD_STARTED = "recorederEventRecordStarted";
    static inline const QString RECORD_ENDED = "recorederEventRecordEnded";        // the replay has paused
    static inline const QString RECORD_SAVE_INFO = "recorederEventRecordSaveInfo"; // a service's clip opens

    explicit RecorderEvent(const QString &type, QString info = {})
        : BasicEvent(type), m_info(std::move(info)) {}

    const QString &info() const { return m_info; }

private:
    QString m_info;
};

} // namespace palvant::record
