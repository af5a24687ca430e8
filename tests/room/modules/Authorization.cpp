#include "room/modules/Authorization.h"

#include "room/Room.h"

namespace palvant::room {

Authorization::Authorization(Room &room) : Module(room, "authorization") {
    keepSettings({{"blockGuests", "false"}, {"blockUsers", "false"}});
}

void Authorization::setPassword(const QString &password) {
    m_password = password;
    m_room.portal.parameters["reqPass"] = password.isEmpty() ? "false" : "true";
}

std::optional<MeetingServer::Refusal> Authorization::refuse(Client &client) const {
    const bool isGuest = client.signIn().value(4).toBool();
    if (setting(isGuest ? "blockGuests" : "blockUsers") == "true")
        return MeetingServer::Refusal{.code = "authorizationBlocked", .toLogin = false};
    if (isGuest && !m_password.isEmpty() && client.signIn().value(5).toString() != m_password)
        return MeetingServer::Refusal{.code = "webinar_wrong_password"};
    return {};
}

} // namespace palvant::room
