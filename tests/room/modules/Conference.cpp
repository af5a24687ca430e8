/*
 * Keeps the places of a conference in m_slots and answers requests of clients about places,
 * devices and device settings. The constructor binds request names to handlers. Requests that
 * change places end in open(), close() or assign(), which update m_slots first and then announce
 * the change through call(). broadcast() also writes the sound and video status of a participant
 * to the users list, where the status getters read it. Messages between a host and a participant
 * go straight to the one client concerned, and m_hosts remembers which host must hear about a
 * refused device.
 */
#include "room/modules/Conference.h"

#include "room/Room.h"

namespace palvant::room {

Conference::Conference(Room &room) : Module(room, "conference") {
    on("getTranslationWindows", &Conference::getTranslationWindows);
    // Both names lead to the same handler, so a client gets the same list of slots whichever it
    // asks for.
    on("getStreams", &Conference::getTranslationWindows);
    on("getConferenceSettings", &Conference::getConferenceSettings);
    on("getTranslationSettings", &Conference::getTranslationSettings);
    on("addTranslationWindow", &Conference::addTranslationWindow);
    on("closeTranslationWindow", &Conference::closeTranslationWindow);
    on("updateTranslationWindow", &Conference::updateTranslationWindow);
    on("setModeration", &Conference::setModeration);
    on("setUserParameter", &Conference::setUserParameter);
    on("changeTranslationStatus", &Conference::changeTranslationStatus);
    on("getUserMicrophoneStatus", &Conference::getUserMicrophoneStatus);
    on("getUserCameraStatus", &Conference::getUserCameraStatus);
    on("startUserMicrophone", &Conference::startUserMicrophone);
    on("stopUserMicrophone", &Conference::stopUserMicrophone);
    on("startUserCamera", &Conference::startUserCamera);
    on("stopUserCamera", &Conference::stopUserCamera);
    on("rejectMicrophone", &Conference::rejectMicrophone);
    on("rejectCamera", &Conference::rejectCamera);
    on("askForUserBroadcastSettings", &Conference::askForUserBroadcastSettings);
    on("giveBroadcastSettings", &Conference::giveBroadcastSettings);
    on("rejectBroadcastSettings", &Conference::rejectBroadcastSettings);
    on("rejectBroadcastSettingsOnMobile", &Conference::rejectBroadcastSettingsOnMobile);
    on("setUserSettings", &Conference::setUserSettings);
    keepSettings({{"movedUp", ""}});
}

std::vector<Slot> Conference::getTranslationWindows(Client &) {
    return m_slots;
}

QVariantList Conference::getConferenceSettings(Client &) {
    return {m_moderation};
}

// Built anew for each request, because the captions depend on the client and the limit on the
// current broadcastersLimit. Members that aren't named keep the defaults of the preset structs:
// "normal" is thus 320 by 240 at a bit rate of 500. The order matters too, since
// askForUserBroadcastSettings() takes the first preset of each kind.
BroadcastSettings Conference::getTranslationSettings(Client &client) {
    return {
        {{.name = "low",
          .caption = client.text("Low", "Низкое"),
          .bitRate = 150,
          .width = 160,
          .height = 120},
         {.name = "normal", .caption = client.text("Normal", "Обычное"), .isDefault = true},
         {.name = "high",
          .caption = client.text("High", "Высокое"),
          .bitRate = 1200,
          .width = 640,
          .height = 480},
         {.name = "manual", .caption = client.text("Own settings", "Свои настройки"), .isManual = true}},
        {{"low", client.text("Low", "Низкое")}, {"high", client.text("High", "Высокое"), true}},
        {{.name = "speakers",
          .caption = client.text("Loudspeakers", "Колонки"),
          .isDefault = true,
          .mode = "fullDuplex"},
         {.name = "manual",
          .caption = client.text("Own settings", "Свои настройки"),
          .isManual = true,
          .mode = "halfDuplex"}},
        true,
        broadcastersLimit,
    };
}

// --- Slots

void Conference::addTranslationWindow(Client &, const QString &userId) {
    open(userId);
}

void Conference::closeTranslationWindow(Client &, const Slot &slot) {
    close(slot);
}

void Conference::updateTranslationWindow(Client &, const Slot &slot) {
    assign(slot);
}

// Ids come from a counter that only grows, so the id of a closed slot isn't given out again. After
// slots "1" and "2", closing "2" and opening another gives "3". The announcement is a list, here
// with one slot.
void Conference::open(const QString &userId) {
    m_slots.push_back({QString::number(++m_lastId), userId});
    call("addTranslationWindows", {values(std::vector{m_slots.back()})});
}

// Only the stream id decides what is erased; the user id in the argument may be out of date. The
// argument must not refer to an element of m_slots: erasing shifts the elements, and the slot is
// still read afterwards for the announcement. Callers that found it in m_slots therefore pass a
// copy. An unknown id erases nothing, but is announced all the same.
void Conference::close(const Slot &slot) {
    std::erase_if(m_slots, [&](const Slot &held) { return held.streamId == slot.streamId; });
    call("removeTranslationWindows", {values(std::vector{slot})});
}

// Replaces the whole slot, user id included, and keeps its position in the list. The id is checked
// first, so an unknown one throws before anything is changed or announced.
void Conference::assign(const Slot &slot) {
    const auto found = std::ranges::find(m_slots, slot.streamId, &Slot::streamId);
    if (found == m_slots.end())
        throw ArgumentError("no slot " + slot.streamId);
    *found = slot;
    call("updateTranslationWindows", {values(std::vector{slot})});
}

void Conference::setModeration(Client &, const QString &moderation) {
    m_moderation = moderation;
    // The outer QVariant keeps the list together as one argument. Without it, the braces could be
    // taken for the argument list itself, and the client would get a bare string instead of the
    // list that getConferenceSettings() returns.
    call("setSettings", {QVariant(QVariantList{moderation})});
}

// With the parameter "presence", a participant takes a place without being on air.
bool Conference::setUserParameter(Client &client, const QString &name, const QString &value) {
    // "safeSwitch" is accepted but has no effect here; other unknown names throw.
    if (name != "presence" && name != "safeSwitch")
        throw ArgumentError("no parameter " + name);
    const Person &person = *m_room.usersList.find(client.userId);
    // While sound or video is on, the place belongs to broadcast(), so "presence" is ignored.
    // Otherwise "true" opens a place unless there is one, and "false" closes it. Repeating a
    // request therefore neither doubles a place nor fails.
    if (name == "presence" && person.audio != "on" && person.video != "on") {
        const auto own = std::ranges::find(m_slots, client.userId, &Slot::userId);
        if (value == "true" && own == m_slots.end())
            open(client.userId);
        else if (value == "false" && own != m_slots.end())
            close(Slot(*own));
    }
    return true;
}

void Conference::changeTranslationStatus(Client &client, bool audio, bool video) {
    broadcast(client.userId, audio, video);
}

// The place follows from the new status. With both devices off, the participant's slot is closed.
// With at least one on, a participant who has a slot keeps it, so switching from sound to video
// announces no change of places. A participant without a slot takes the first free one, and only
// if there is none is a new one opened. With slots {"1", "anna"} and {"2", ""}, a newcomer gets
// "2".
void Conference::broadcast(const QString &userId, bool audio, bool video) {
    m_room.usersList.change(userId, [&](Person &person) {
        person.audio = audio ? "on" : "off";
        person.video = video ? "on" : "off";
    });
    const auto own = std::ranges::find(m_slots, userId, &Slot::userId);
    if (!audio && !video) {
        if (own != m_slots.end())
            close(Slot(*own));
    } else if (own == m_slots.end()) {
        const auto free = std::ranges::find(m_slots, QString(""), &Slot::userId);
        if (free == m_slots.end())
            open(userId);
        else
            assign({free->streamId, userId});
    }
}

// --- A host starts and stops the devices of others

QString Conference::getUserMicrophoneStatus(Client &, const QString &userId) {
    // Somebody who isn't in the users list counts as "off" instead of causing an error.
    const Person *person = m_room.usersList.find(userId);
    return person ? person->audio : "off";
}

QString Conference::getUserCameraStatus(Client &, const QString &userId) {
    const Person *person = m_room.usersList.find(userId);
    return person ? person->video : "off";
}

void Conference::startUserMicrophone(Client &client, const QString &userId) {
    force(client.userId, userId, "forceMicrophoneStart");
}

void Conference::stopUserMicrophone(Client &client, const QString &userId) {
    force(client.userId, userId, "forceMicrophoneStop");
}

void Conference::startUserCamera(Client &client, const QString &userId) {
    force(client.userId, userId, "forceCameraStart");
}

void Conference::stopUserCamera(Client &client, const QString &userId) {
    force(client.userId, userId, "forceCameraStop");
}

// The host is recorded before the command goes out, because the refusal that may come back doesn't
// name the host. Without a client for the participant, the command is dropped and only the record
// remains.
void Conference::force(const QString &hostId, const QString &userId, const QString &command) {
    m_hosts[userId] = hostId;
    if (Client *client = m_room.clientOf(userId))
        client->call(m_name, command, {hostId});
}

// The host is looked up in what force() recorded. The entry isn't removed, so a further refusal
// reaches the same host. If that host has no client any more, the refusal is dropped.
void Conference::rejectMicrophone(Client &client, bool hasDevice) {
    if (Client *host = m_room.clientOf(m_hosts.value(client.userId)))
        host->call(m_name, "userRejectedMicrophone", {client.userId, hasDevice});
}

void Conference::rejectCamera(Client &client, bool hasDevice) {
    if (Client *host = m_room.clientOf(m_hosts.value(client.userId)))
        host->call(m_name, "userRejectedCamera", {client.userId, hasDevice});
}

// --- A host changes the device settings of others. Participants whom the room plays always agree.

void Conference::askForUserBroadcastSettings(Client &client, const QString &userId) {
    // A real client is asked and replies later through giveBroadcastSettings() or one of the
    // rejections. The code below runs only for a participant without a client.
    if (Client *asked = m_room.clientOf(userId))
        return asked->call(m_name, "askForBroadcastSettings", {client.userId});
    // The host gets an answer at once, in the same message that a real participant's answer would
    // cause. The first presets are used: "low" for video and sound, "speakers" for echo.
    const BroadcastSettings room = getTranslationSettings(client);
    const DeviceSettings settings{.cameras = {"Webcam"},
                                  .microphones = {"Headset", "Webcam"},
                                  .video = room.video.front(),
                                  .audio = room.audio.front(),
                                  .echo = room.echo.front()};
    client.call(m_name, "userBroadcastSettings", {userId, values(settings)});
}

// The host id comes back from the participant, who received it with the question. The sender's own
// id is taken from the connection, not from the arguments.
void Conference::giveBroadcastSettings(Client &client, const QString &hostId,
                                       const DeviceSettings &settings) {
    if (Client *host = m_room.clientOf(hostId))
        host->call(m_name, "userBroadcastSettings", {client.userId, values(settings)});
}

void Conference::rejectBroadcastSettings(Client &client, const QString &hostId) {
    if (Client *host = m_room.clientOf(hostId))
        host->call(m_name, "rejectBroadcastSettings", {client.userId});
}

void Conference::rejectBroadcastSettingsOnMobile(Client &client, const QString &hostId) {
    if (Client *host = m_room.clientOf(hostId))
        host->call(m_name, "rejectBroadcastSettingsOnMobile", {client.userId});
}

// Passes the settings on without keeping them. A participant without a client gets nothing, and
// the caller isn't told.
void Conference::setUserSettings(Client &, const QString &userId, const DeviceSettings &settings) {
    if (Client *client = m_room.clientOf(userId))
        client->call(m_name, "setUserBroadcastingSettings", {values(settings)});
}

} // namespace palvant::room
