#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "modules/conference/HostControl.h"
#include "modules/conference/WizardChannel.h"

namespace palvant::conference {

class ConferenceController final : public Controller<ConferenceModel> {
    Q_OBJECT

public:
    explicit ConferenceController(std::shared_ptr<ConferenceModel> model);

    void getData() override;
    void leaveRoom() override;

    OwnBroadcast broadcast{*this, *model()};
    const WizardChannel wizardChannel{broadcast, *model()};
    HostControl hostControl{*this, *model()};

    // The places in which participants broadcast. These only send to the server; the model changes when the
    // server answers.
    void addTranslationWindow(const QString &userId) { remoteCall("addTranslationWindow", {userId}); }
    void closeTranslationWindow(const TranslationVO &window);
    void updateTranslationWindow(const TranslationVO &window) {
        remoteCall("updateTranslationWindow", {toArgument(window)});
    }
    void moveUpOT(const QString &streamId); // moves the place up, or back down if it is up
    void setModeration(const QString &moderation, const ExtendedResponder &responder) {
        remoteCall("setModeration", {moderation}, responder.result, responder.status);
    }

    // Sets a parameter of this participant. `then` runs after any answer, and also if there is none.
    void setUserParameter(const QString &name, const QString &value, const std::function<void()> &then);
    // Tells the room what the participant broadcasts.
    void changeTranslationStatus(bool audio, bool video) {
        remoteCall("changeTranslationStatus", {audio, video});
    }

private:
    friend class HostControl; // it has commands and callbacks of its own

    // The server calls these functions.
    void closeStreamById(int streamId);
    void removeExcessWindows(const QVariantList &windows);
    void addTranslationWindows(const QVariantList &windows);
    void removeTranslationWindows(const QVariantList &windows);
    void updateTranslationWindows(const QVariantList &windows);
    void changeSettingsParameter(const QString &name, const QString &value);
    void setSettings(const QVariantList &settings);
    void setPresence(bool presence) { model()->presence = presence; }
    void setDefaultVideoPreset(const QString &name);
    void setDefaultAudioPreset(const QString &name);
    void setDefaultEchoPreset(const QString &name);
};

} // namespace palvant::conference
