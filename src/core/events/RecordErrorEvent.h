#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

// Why a recording can't be opened.
class RecordErrorEvent final : public BasicEvent {
public:
    static inline const QString VERSION_ERROR = "recordErrorEventVersionError"; // the value is the version
    static inline const QString FILE_ERROR = "recordErrorEventFileError";

    // The value of FILE_ERROR if the disk has no room for the files in the archive.
    static inline const QString TOO_LARGE = "tooLarge";

    explicit RecordErrorEvent(const QString &type, QString value = {})
        : BasicEvent(type), m_value(std::move(value)) {}

    const QString &value() const { return m_value; }

private:
    QString m_value;
};

} // namespace palvant
