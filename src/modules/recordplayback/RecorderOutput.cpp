#include "modules/recordplayback/RecorderOutput.h"

#include "lib/events/StaticDispatcher.h"

#include <cstdio>

namespace palvant::recordplayback {

using record::RecorderEvent;

RecorderOutput::RecorderOutput(QObject *parent) : QObject(parent) {
    for (const QString &type : {RecorderEvent::RECORDER_COMMAND, RecorderEvent::RECORD_STARTED,
                                RecorderEvent::RECORD_ENDED, RecorderEvent::RECORD_SAVE_INFO})
        StaticDispatcher::instance().subscribe(type, this, &RecorderOutput::tell);
    for (const QString &type : {RecordErrorEvent::FILE_ERROR, RecordErrorEvent::VERSION_ERROR})
        StaticDispatcher::instance().subscribe(type, this, &RecorderOutput::tellError);
}

// The info can hold names from the recording. Line breaks in them must not begin another notice.
void RecorderOutput::write(const QString &type, const QString &info) {
    static const QRegularExpression lineBreaks("[\\r\\n]+");
    const QString line = type + ' ' + QString(info).replace(lineBreaks, " ") + '\n';
    std::fputs(line.toUtf8().constData(), stdout);
    std::fflush(stdout);
}

} // namespace palvant::recordplayback
