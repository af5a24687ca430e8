#pragma once

#include "room/Module.h"

namespace palvant::room {

// A field of a profile. The values in `rest` depend on its type.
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

// An error message for a field, or a line in the tip about a participant.
struct NamedText {
    QString name;
    QString text;
    auto fields() { return std::tie(name, text); }
};

class PersonalData : public Module {
public:
    explicit PersonalData(Room &room);

    // If this is true, participants have to fill in their profile before they enter. The room doesn't accept
    // a name that somebody else has.
    bool wantsProfile = false;
    // The role that participants have at first.
    QString role = "1";

    // Call this when a client has signed in. The client enters at once, or after it has sent its profile.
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
