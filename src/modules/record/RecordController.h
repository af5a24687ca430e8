#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "modules/record/RecordModel.h"

namespace palvant::record {

class RecordController final : public Controller<RecordModel> {
    Q_OBJECT

public:
    RecordController();

    void getData() override;

    // The participant is told when the server refuses.
    void startStopRecord(bool start);
    void setRecordParam(const QString &name, const QString &value);
    // What a stream is going to carry: the server hears of it before the stream is published.
    void setClientStreamInfo(const QString &streamName, bool audio, bool video,
                             const ExtendedResponder &responder = {});

private:
    void changeSettingsParameter(const QString &name, const QString &value);
    void enableRecording() { model()->recordChangingProcess = true; }
    void startRecord(const QString &) {}
};

} // namespace palvant::record
