/*
 * Gives each client an identity and a profile, and brings participants into the users list.
 * welcome() prepares the id and the first data; then the client enters at once or, if a profile is
 * wanted, after setPersonalData() has accepted one. m_data keeps the full profile by user id,
 * while the users list gets only the name, role and picture. profile() turns the data into a form
 * with descriptions and values for the client to show.
 */
#include "room/modules/PersonalData.h"

#include "room/Room.h"

namespace palvant::room {

namespace {

// Must stay first: the names below are built from it when the program starts, in the order they
// are written.
const QString FIELDS = "org.zelvora.palvant.modules.personaldata.fields.";
const QString INPUT = FIELDS + "input.InputProfileField";
const QString COMBO = FIELDS + "enumerated.ComboProfileField";
const QString ROLES = FIELDS + "enumerated.RolesProfileField";
const QString PHOTO = FIELDS + "photo.PhotoProfileField";
const QString STRING = FIELDS + "values.StringProfileFieldValue";
const QString DATA = FIELDS + "values.DataProfileFieldValue";

} // namespace

PersonalData::PersonalData(Room &room) : Module(room, "personalData") {
    on("getUserId", &PersonalData::getUserId);
    on("showProfile", &PersonalData::showProfile);
    on("getPersonalData", &PersonalData::getPersonalData);
    on("getPersonalDataById", &PersonalData::getPersonalDataById);
    on("getHintPersonalData", &PersonalData::getHintPersonalData);
    on("setPersonalData", &PersonalData::setPersonalData);
    on("setUserParameter", &PersonalData::setUserParameter);
}

void PersonalData::welcome(Client &client) {
    // A client that already has an id keeps it, and with it any data stored under that id. Others
    // become "guest1", "guest2" and so on.
    if (client.userId.isEmpty())
        client.userId = QString("guest%1").arg(++m_guests);
    if (!m_data.contains(client.userId)) {
        // With no data stored yet, the first name is "[Guest 1]". The brackets stay in the
        // profile, but enter() removes them for the others.
        const QString name = client.text("[Guest %1]", "[Гость %1]").arg(m_data.size() + 1);
        m_data[client.userId] = {.name = name, .role = role};
    }
    // Otherwise the client stays out of the users list, which is what makes showProfile() return
    // true.
    if (!wantsProfile)
        enter(client);
}

QString PersonalData::getUserId(Client &client) {
    return client.userId;
}

bool PersonalData::showProfile(Client &client) {
    return m_room.usersList.find(client.userId) == nullptr;
}

Profile PersonalData::getPersonalData(Client &client) {
    return profile(client, m_data.value(client.userId));
}

// Somebody without stored data may still be in the users list; then the form shows at least the
// name and picture from there.
Profile PersonalData::getPersonalDataById(Client &client, const QString &userId) {
    const Person *person = m_room.usersList.find(userId);
    return profile(client, m_data.value(userId, {.name = person ? person->name : "",
                                                 .photo = person ? person->image : ""}));
}

std::vector<NamedText> PersonalData::getHintPersonalData(Client &client, const QString &userId) {
    const Data data = m_data.value(userId);
    return {{client.text("E-mail", "Эл. почта"), data.email}, {client.text("Town", "Город"), data.town}};
}

void PersonalData::setPersonalData(Client &client, const std::vector<ProfileValue> &changes) {
    // Changes are made to a copy and stored only at the end, so an unknown field or a refused name
    // leaves the stored profile as it was.
    Data data = m_data.value(client.userId);
    const QMap<QString, QString *> texts{
        {"name", &data.name}, {"email", &data.email}, {"role", &data.role}, {"town", &data.town}};
    for (const ProfileValue &change : changes) {
        // A picture arrives as bytes and becomes a file of the portal, while the profile keeps
        // only its path: for "guest1" the file is "/photos/guest1" and the path "photos/guest1".
        if (change.type == DATA && change.field == "photo") {
            data.photo = "photos/" + client.userId;
            m_room.portal.files['/' + data.photo] = {.body = change.value.toByteArray(), .type = "image/png"};
            continue;
        }
        // The type is checked because toString() would quietly turn a number into text. "photo"
        // isn't among the text fields, so a picture sent as a string throws too.
        if (!texts.contains(change.field) || change.type != STRING ||
            change.value.typeId() != QMetaType::QString)
            throw ArgumentError("no text field " + change.field);
        *texts[change.field] = change.value.toString();
    }

    std::vector<NamedText> objections;
    // The participant's own entry is left out, or nobody could save a profile without changing the
    // name.
    const auto isTaken = [&](const Person &person) {
        return person.id != client.userId && person.name == data.name.trimmed();
    };
    if (data.name.trimmed().isEmpty())
        objections.push_back({"name", client.text("Please tell your name", "Назовите себя")});
    else if (std::ranges::any_of(m_room.usersList.people(), isTaken))
        objections.push_back({"name", client.text("Somebody here has this name", "Это имя уже занято")});
    if (objections.empty()) {
        // Stored before enter(), which reads the data from m_data again.
        m_data[client.userId] = data;
        enter(client);
    }
    // Sent in either case: an empty list tells the client that the profile was accepted.
    client.call(m_name, "setValidationResult", {values(objections)});
}

void PersonalData::setUserParameter(Client &client, const QString &name, const QString &value) {
    if (name != "locale")
        throw ArgumentError("no parameter " + name);
    client.locale = value;
}

// The first part describes the fields, the second gives their values, and the two are linked by
// field name. The picture goes out as a path in a string value, unlike the bytes that come in.
Profile PersonalData::profile(const Client &client, const Data &data) const {
    // The choices are pairs of a role id and a caption. The host's id "2" isn't offered.
    const QVariantList roles{
        2,           "1", client.text("Participant", "Участник"), "3", client.text("Speaker", "Докладчик"),
        "horizontal"};
    const QVariantList towns{2, "Riga", client.text("Riga", "Рига"), "Porto", client.text("Porto", "Порту")};
    return {
        {{INPUT,
          "name",
          client.text("Name", "Имя"),
          true,
          true,
          true,
          client.text("As others will see it", "Так вас увидят другие"),
          {"", 60}},
         {INPUT, "email", client.text("E-mail", "Эл. почта"), true, true, false, "", {"email", 80}},
         {COMBO, "town", client.text("Town", "Город"), true, true, false, "", towns},
         {ROLES, "role", client.text("I take part as", "Я участвую как"), true, true, true, "", roles},
         {PHOTO, "photo", client.text("Picture", "Картинка"), true, true, false, "", {}}},
        {{STRING, "name", data.name},
         {STRING, "email", data.email},
         {STRING, "town", data.town},
         {STRING, "role", data.role},
         {STRING, "photo", data.photo}},
    };
}

// Somebody already in the list gets a new name and picture but keeps the present role, so editing
// a profile doesn't undo a role given in the meantime. The role from the data counts only on first
// entry.
void PersonalData::enter(const Client &client) {
    const Data &data = m_data[client.userId];
    const QString name = QString(data.name).remove('[').remove(']').trimmed();
    if (m_room.usersList.find(client.userId))
        m_room.usersList.change(client.userId, [&](Person &person) {
            person.name = name;
            person.image = data.photo;
        });
    else
        m_room.usersList.add({.id = client.userId, .name = name, .role = data.role, .image = data.photo});
}

} // namespace palvant::room
