#include "modules/record/RecordController.h"

#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"

namespace palvant::record {

RecordController::RecordController()
    : Controller(ModulesNames::RECORD, "org.zelvora.palvant.modules.record.RecordController",
                 std::make_shared<RecordModel>()) {
    callback("changeSettingsParameter", &RecordController::changeSettingsParameter);
    callback("enableRecording", &RecordController::enableRecording);
    callback("startRecord", &RecordController::startRecord);
}

void RecordController::getData() {
    if (!PlayerType::isOnline())
        return model()->initializeComplete();
    remoteCall("getSettingsParameter", {RecordModel::RECORD}, [this](const QVariant &value) {
        changeSettingsParameter(RecordModel::RECORD, value.toString());
        model()->initializeComplete();
    });
    model()->web = true;
}

void RecordController::startStopRecord(bool start) {
    model()->recordChangingProcess = true;
    remoteCall(
        "setSettingsParameter", {RecordModel::RECORD, start ? "true" : "false"},
        [this, start](const QVariant &) {
            model()->recordChangingProcess = false;
            model()->record = start;
        },
        [this, start](const QVariant &) {
            model()->recordChangingProcess = false;
            AlertEX::show({.message = text("alerts", start ? "recordStartError" : "recordEndError"),
                           .title = text("alerts", "titleError"),
                           .modal = false});
        });
}

void RecordController::setRecordParam(const QString &name, const QString &value) {
    remoteCall("setSettingsParameter", {name, value});
}

void RecordController::setClientStreamInfo(const QString &streamName, bool audio, bool video,
                                           const ExtendedResponder &responder) {
    remoteCall("setClientStreamInfo", {streamName, audio, video}, responder.result, responder.status);
}

void RecordController::changeSettingsParameter(const QString &name, const QString &value) {
    model()->setSettings(name, value);
}

} // namespace palvant::record
