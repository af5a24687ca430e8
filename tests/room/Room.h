#pragma once

#include "room/MeetingServer.h"
#include "room/Portal.h"
#include "room/Streams.h"
#include "room/modules/Authorization.h"
#include "room/modules/Chat.h"
#include "room/modules/Conference.h"
#include "room/modules/ControlPanel.h"
#include "room/modules/Permissions.h"
#include "room/modules/PersonalData.h"
#include "room/modules/Polls.h"
#include "room/modules/Recording.h"
#include "room/modules/Resources.h"
#include "room/modules/Share.h"
#include "room/modules/UsersList.h"

namespace palvant::room {

// A whole room on this computer: the portal, and a meeting server whose modules answer by themselves. At
// first nobody is there. Add participants with usersList.add(), and let them speak with chat.say().
class Room : public MeetingServer {
    Q_OBJECT
public:
    explicit Room(QObject *parent = nullptr);

    // The link that a participant opens to come in.
    QString link() const;

    Portal portal;
    Streams streams;

    Permissions permissions{*this};
    UsersList usersList{*this};
    Authorization authorization{*this};
    PersonalData personalData{*this};
    ControlPanel controlPanel{*this};
    Chat chat{*this};
    Conference conference{*this};
    Recording record{*this};
    Share share{*this};
    Resources resources{*this};
    Polls polls{*this};

protected:
    std::optional<Refusal> refuse(Client &client) override;
};

} // namespace palvant::room
