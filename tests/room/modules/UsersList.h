#pragma once

#include "room/Module.h"

namespace palvant::room {

// A participant: a client, or somebody whom the room plays.
struct Person {
    QString id;
    QString name;
    QString role = "1";
    QString audio = "off";
    QString video = "off";
    bool hand = false;
    QString emotion = "";
    QString desktop = "off";
    QString image = "";
    auto fields() { return std::tie(id, name, role, audio, video, hand, emotion, desktop, image); }

    // The result of a presence check.
    bool active = true;
    bool ready = false;
};

struct Presence {
    QString id;
    bool active = false;
    bool ready = false;
    auto fields() { return std::tie(id, active, ready); }
};

class UsersList : public Module {
public:
    explicit UsersList(Room &room);

    // These functions also tell everybody.
    void add(const Person &person);
    void remove(const QString &userId);
    void change(const QString &userId, const std::function<void(Person &)> &change);

    const std::vector<Person> &people() const { return m_people; }
    const Person *find(const QString &userId) const;

private:
    std::vector<Person> getUsersList(Client &client);
    void setUserParameter(Client &client, const QString &name, const QString &value);
    void dropHands(Client &client);
    void removeEmotions(Client &client);
    void inviteUsers(Client &client, const QVariantList &invitation);
    void lockUser(Client &client, const QString &userId);

    bool isOpenPresenceCheckWindow(Client &client);
    std::vector<Presence> openPresenceCheckWindow(Client &client);
    void setUserActiveStatus(Client &client, bool active);
    void checkReadyStatuses(Client &client);
    void confirmReadyStatus(Client &client);
    void closePresenceCheckWindow(Client &client);
    void setPresence(const QString &userId, const std::function<void(Person &)> &change);

    std::vector<Person> m_people;
    bool m_checksPresence = false;
};

} // namespace palvant::room
