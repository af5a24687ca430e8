#pragma once

#include "room/Module.h"

namespace palvant::room {

// One field of a profile. What follows the head depends on its kind.
struct ProfileField {
    QString type;
    QString name;
    QString label;
    bool visible = true;
    bool enabled = true;
    bool required = false;
    QString description;
    QVariantList rest;
    auto fields() { return std::tie(type, name, label, visible, enabled, required, description, rest); }
};

struct ProfileValue {
    QString type;
    QString field;
    QVariant value; // a text or bytes
    auto fields() { return std::tie(type, field, value); }
};

struct Profile {
    std::vector<ProfileField> descriptions;
    std::vector<ProfileValue> values;
    auto fields() { return std::tie(descriptions, values); }
};

// A message about a field, or a line of a participant's hint.
struct NamedText {
    QString name;
    QString text;
    auto fields() { return std::tie(name, text); }
};

class PersonalData : public Module {
public:
    explicit PersonalData(Room &room);

    // Participants fill in their profile before they enter; the room objects to a name that is taken.
    bool wantsProfile = false;
    // What participants are at first.
    QString role = "1";

    // A client has signed in: it enters at once, or after its profile.
    void welcome(Client &client);

private:
    QString getUserId(Client &client);
    bool showProfile(Client &client);
    Profile getPersonalData(Client &client);
    Profile getPersonalDataById(Client &client, const QString &userId);
    std::vector<NamedText> getHintPersonalData(Client &client, const QString &userId);
    void setPersonalData(Client &client, const std::vector<ProfileValue> &values);
    void setUserParameter(Client &client, const QString &name, const QString &value);

    struct Data {
        QString name;
        QString email;
        QString role;
        QString town;
        QString photo; // its path at the portal
    };
    Profile profile(const Client &client, const Data &data) const;
    void enter(const Client &client);

    QHash<QString, Data> m_data;
    int m_guests = 0;
};

} // namespace palvant::room
