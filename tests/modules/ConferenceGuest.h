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

// A participant with the test camera and the test microphone, whose clock stands still but for its steps.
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
        // The limit comes by itself.
        QTRY_COMPARE(TranslationSettingsManager::instance().translationsLimit(),
                     room.conference.broadcastersLimit);
        room.forget();
    }

    // The client has heard all that the server has said so far.
    void hear() {
        bool heard = false;
        room::Client *client = room.clients().at(0);
        client->call("conference", "setPresence", {false}, [&](const QVariant &) { heard = true; });
        QVERIFY(room.waitUntil([&] { return heard; }));
    }
    // Until no change runs or waits any more, and the server knows.
    void settle() {
        for (hear(); model.changingBroadcasting; hear())
            clock.step(1000);
        hear();
    }

    QString on() const { return signs(model.translatingAudio, model.translatingVideo); }
    QString asked() const { return signs(model.askedAudio, model.askedVideo); }
    // As the others see it.
    QString seen() const {
        const room::Person *own = room.usersList.find(ModelsFacade::getOwnUserId());
        return signs(own->audio == "on", own->video == "on");
    }
    // What the server has heard about broadcasts since the last look: "info +-" and "status +-" name the
    // microphone first.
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
