#pragma once

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/clock/Clock.h"
#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/record/RecordModule.h"
#include "modules/resources/ResourceModule.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/media/Devices.h"

namespace palvant::test {

// A participant with a test camera and a test microphone. Time moves only by clock.step().
struct ConferenceGuest {
    explicit ConferenceGuest(room::Room &room, media::Devices::Kind devices = media::Devices::Kind::Test)
        : room(room) {
        media::Devices::instance().use(devices);
        TranslationSettingsManager::instance().mobileCamera = TranslationSettingsManager::FRONT;
        enter();
    }

    void enter() {
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        // The limit comes in an answer of its own.
        QTRY_COMPARE(TranslationSettingsManager::instance().translationsLimit(),
                     room.conference.broadcastersLimit);
        room.forget();
    }

    // Waits until the client has handled everything that the server has said so far.
    void hear() {
        bool heard = false;
        room::Client *client = room.clients().at(0);
        client->call("conference", "setPresence", {false}, [&](const QVariant &) { heard = true; });
        QVERIFY(room.waitUntil([&] { return heard; }));
    }
    // Waits until no change is running or waiting, and the server knows the result.
    void settle() {
        for (hear(); model.changingBroadcasting; hear())
            clock.step(1000);
        hear();
    }

    QString on() const { return signs(model.translatingAudio, model.translatingVideo); }
    QString asked() const { return signs(model.askedAudio, model.askedVideo); }
    // What the other participants see.
    QString seen() const {
        const room::Person *own = room.usersList.find(ModelsFacade::getOwnUserId());
        return signs(own->audio == "on", own->video == "on");
    }
    // What the server was told about broadcasts since the last call of this function. In "info +-" and
    // "status +-", the first sign is for the microphone, the second for the camera.
    QString trace() {
        QStringList heard;
        for (const room::Command &command : room.journal()) {
            const auto flags = [&](int first) {
                return signs(command.arguments.value(first).toBool(),
                             command.arguments.value(first + 1).toBool());
            };
            if (command.name == "conference.setUserParameter")
                heard += "notice";
            else if (command.name == "record.setClientStreamInfo")
                heard += "info " + flags(1);
            else if (command.name == "conference.changeTranslationStatus")
                heard += "status " + flags(0);
            else if (command.name == "conference.logOnServer")
                heard += "log";
        }
        room.forget();
        return heard.join(", ");
    }

    static QString signs(bool audio, bool video) { return QString(audio ? "+" : "-") + (video ? "+" : "-"); }

    room::Room &room;
    SteppedClock clock;
    Participant participant{room,
                            {ModulesNames::CONTROL_PANEL, ModulesNames::USERSLIST, ModulesNames::PERMISSIONS,
                             ModulesNames::CONFERENCE, ModulesNames::RECORD}};
    conference::ConferenceModule &module = participant.modules.conference;
    conference::ConferenceModel &model = *module.model();
    conference::OwnBroadcast &broadcast = module.controller()->broadcast;
};

} // namespace palvant::test
