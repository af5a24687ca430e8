#include "room/modules/UsersList.h"

#include "room/Room.h"

namespace palvant::room {

UsersList::UsersList(Room &room) : Module(room, "usersList") {
    on("getUsersList", &UsersList::getUsersList);
    on("setUserParameter", &UsersList::setUserParameter);
    on("dropHands", &UsersList::dropHands);
    on("removeEmotions", &UsersList::removeEmotions);
    on("inviteUsers", &UsersList::inviteUsers);
    on("lockUser", &UsersList::lockUser);
    on("isOpenPresenceCheckWindow", &UsersList::isOpenPresenceCheckWindow);
    on("openPresenceCheckWindow", &UsersList::openPresenceCheckWindow);
    on("setUserActiveStatus", &UsersList::setUserActiveStatus);
    on("checkReadyStatuses", &UsersList::checkReadyStatuses);
    on("confirmReadyStatus", &UsersList::confirmReadyStatus);
    on("closePresenceCheckWindow", &UsersList::closePresenceCheckWindow);
}

void UsersList::add(const Person &person) {
    remove(person.id);
    m_people.push_back(person);
    call("addUsers", {values(std::vector{person})});
}

void UsersList::remove(const QString &userId) {
    if (std::erase_if(m_people, [&](const Person &person) { return person.id == userId; }) > 0)
        call("removeUsers", {QVariant(QVariantList{userId})});
}

void UsersList::change(const QString &userId, const std::function<void(Person &)> &change) {
    const auto found = std::ranges::find(m_people, userId, &Person::id);
    if (found == m_people.end())
        return;
    change(*found);
    call("updateUsers", {values(std::vector{*found})});
}

const Person *UsersList::find(const QString &userId) const {
    const auto found = std::ranges::find(m_people, userId, &Person::id);
    return found == m_people.end() ? nullptr : &*found;
}

std::vector<Person> UsersList::getUsersList(Client &) {
    return m_people;
}

void UsersList::setUserParameter(Client &client, const QString &name, const QString &value) {
    if (name == "hand")
        change(client.userId, [&](Person &person) { person.hand = value == "true"; });
    else if (name == "emotions")
        change(client.userId, [&](Person &person) { person.emotion = value; });
    else
        throw ArgumentError("no parameter " + name);
}

void UsersList::dropHands(Client &) {
    for (Person &person : m_people)
        person.hand = false;
    call("dropHand");
}

void UsersList::removeEmotions(Client &) {
    for (Person &person : m_people)
        person.emotion = "";
    call("removeEmotions");
}

void UsersList::inviteUsers(Client &, const QVariantList &invitation) {
    if (invitation.size() != 2)
        throw ArgumentError("takes the kind of invitation and the addresses");
}

void UsersList::lockUser(Client &, const QString &userId) {
    if (Client *client = m_room.clientOf(userId)) {
        client->call("authorization", "authError", {false, "userLocked"});
        client->peer()->hangUp();
    } else {
        remove(userId);
    }
}

// --- The presence check: the host asks who is there, then who is ready.

bool UsersList::isOpenPresenceCheckWindow(Client &) {
    return m_checksPresence;
}

std::vector<Presence> UsersList::openPresenceCheckWindow(Client &) {
    m_checksPresence = true;
    call("getActiveStatus");
    std::vector<Presence> all;
    for (const Person &person : m_people)
        all.push_back({person.id, person.active, person.ready});
    return all;
}

void UsersList::setUserActiveStatus(Client &client, bool active) {
    setPresence(client.userId, [&](Person &person) { person.active = active; });
}

void UsersList::checkReadyStatuses(Client &) {
    for (Person &person : m_people)
        person.ready = false;
    call("clearPresenceReadyStatus");
    call("confirmReadyStatus");
}

void UsersList::confirmReadyStatus(Client &client) {
    setPresence(client.userId, [](Person &person) { person.ready = true; });
}

void UsersList::closePresenceCheckWindow(Client &) {
    m_checksPresence = false;
    call("clearPresenceCheck");
}

void UsersList::setPresence(const QString &userId, const std::function<void(Person &)> &change) {
    const auto found = std::ranges::find(m_people, userId, &Person::id);
    if (found == m_people.end())
        return;
    change(*found);
    call("updatePresenceCheckUsers", {values(Presence{found->id, found->active, found->ready})});
}

} // namespace palvant::room
