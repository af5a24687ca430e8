#include "room/Company.h"

#include "lib/texts/Placeholders.h"
#include "room/Pictures.h"

namespace palvant::room {

namespace {

using std::chrono_literals::operator""s;

struct Somebody {
    const char *id;
    const char *name;
    const char *role;
};

constexpr Somebody PEOPLE[] = {
    {"anna", "Anna Lindholm", "2"},  {"boris", "Boris Klein", "3"},   {"mei", "Mei Tanaka", "1"},
    {"samuel", "Samuel Okoro", "1"}, {"olga", "Ольга Миронова", "1"},
};

// The things that happen, again and again: who does what, and with which words.
struct Deed {
    const char *who;
    enum { Say, Hand, Emotion, Leave, Return } what;
    const char *text = "";
};

constexpr Deed DEEDS[] = {
    {"anna", Deed::Say, "Good to see you all. We begin in a minute."},
    {"mei", Deed::Say, "Hello from Kyoto :)"},
    {"boris", Deed::Hand, "true"},
    {"anna", Deed::Say, "Boris, please."},
    {"boris", Deed::Say, "The plan is at http://example.org/plan?page=2, please have a look at page 2."},
    {"boris", Deed::Hand, "false"},
    {"samuel", Deed::Emotion, "0"},
    {"olga", Deed::Say, "Спасибо, посмотрю. А где прошлогодний?"},
    {"mei", Deed::Leave},
    {"samuel", Deed::Say,
     "I would move the second part to the afternoon: then those who travel can join us, and "
     "nobody has to get up at five in the morning."},
    {"samuel", Deed::Emotion, ""},
    {"mei", Deed::Return},
    {"mei", Deed::Say, "Sorry, the line was gone. What did I miss?"},
    {"anna", Deed::Say, "Nothing yet ;)"},
    {"olga", Deed::Hand, "true"},
    {"anna", Deed::Say, "Olga?"},
    {"olga", Deed::Hand, "false"},
};

constexpr const char *presenter = "samuel"; // shows his desktop

constexpr std::size_t BEFORE = 8; // so many things happen before the first client comes

void addPoll(Room &room) {
    room.controlPanel.add({.name = "pollWindow", .uid = "w5", .x = 60, .y = 10});
    room.polls.add({.id = "next",
                    .name = "When do we meet next?",
                    .open = true,
                    .freeAnswer = true,
                    .variants = {{"1", "On Tuesday"}, {"2", "On Thursday"}},
                    .showResults = true,
                    .started = true});
    room.polls.answer(
        {.pollId = "next", .userId = "samuel", .userName = "Samuel Okoro", .values = {{"2", false}}});
    room.polls.answer(
        {.pollId = "next", .userId = "mei", .userName = "Mei Tanaka", .values = {{"In the evening", true}}});
}

} // namespace

Company::Company(Room &room, QObject *parent) : QObject(parent), m_room(room), m_materials(room) {
    int number = 0;
    for (const Somebody &somebody : PEOPLE) {
        const QString picture = QString("faces/%1.png").arg(somebody.id);
        const QByteArray face = portrait(number++);
        room.portal.files["/" + picture] = {.body = face, .type = "image/png"};
        room.usersList.add(
            {.id = somebody.id, .name = somebody.name, .role = somebody.role, .image = picture});
        if (number <= 2)
            m_performers[somebody.id] =
                std::make_unique<Performer>(room, somebody.id, QImage::fromData(face), number == 1);
    }
    m_desktop = std::make_unique<Desktop>(room, presenter);
    room.chat.open({.type = Conversation::QUESTIONS, .id = "questions"});
    addPoll(room);

    while (m_next < BEFORE)
        act();
    connect(&m_timer, &QTimer::timeout, this, &Company::act);
    m_timer.start(5s);
    connect(&room, &Room::commanded, this, &Company::hear);
    connect(&room, &Room::entered, this, &Company::greet);
}

void Company::act() {
    const Deed &deed = DEEDS[m_next++ % std::size(DEEDS)];
    if (!m_room.usersList.find(deed.who) && m_away.id != deed.who)
        return; // a host has removed them
    switch (deed.what) {
    case Deed::Say:
        m_room.chat.say(deed.who, deed.text);
        break;
    case Deed::Hand:
        m_room.usersList.change(deed.who,
                                [&](Person &person) { person.hand = deed.text == QString("true"); });
        break;
    case Deed::Emotion:
        m_room.usersList.change(deed.who, [&](Person &person) { person.emotion = deed.text; });
        break;
    case Deed::Leave:
        m_performers.erase(deed.who);
        m_away = *m_room.usersList.find(deed.who);
        m_room.usersList.remove(deed.who);
        break;
    case Deed::Return:
        m_room.usersList.add(std::exchange(m_away, {}));
        break;
    }
}

void Company::obey(const QString &userId, const QString &command) {
    const Person *person = m_room.usersList.find(userId);
    if (!person || m_room.clientOf(userId))
        return;
    bool isHeard = person->audio == "on", isSeen = person->video == "on";
    (command.endsWith("Microphone") ? isHeard : isSeen) = command.startsWith("start");
    std::unique_ptr<Performer> &performer = m_performers[userId];
    if (!performer) {
        const QByteArray face = m_room.portal.files['/' + person->image].body;
        performer = std::make_unique<Performer>(m_room, userId, QImage::fromData(face));
    }
    performer->broadcast(isHeard, isSeen);
}

// The participant broadcasts nothing any more.
void Company::stop(const QString &userId) {
    m_performers.erase(userId);
    if (userId == presenter)
        m_desktop.reset();
}

// Reacts to the commands of clients. A participant who gets a private message answers it a little later.
void Company::hear(const Command &command) {
    static const QRegularExpression wish("^conference\\.((?:start|stop)User(?:Microphone|Camera))$");
    if (const auto match = wish.match(command.name); match.hasMatch())
        return obey(command.arguments.value(0).toString(), match.captured(1));
    if (command.name == "usersList.lockUser")
        return stop(command.arguments.value(0).toString());
    if (command.name == "share.getVideoOffset") // all viewers ask for it first
        return showFilm(command.arguments.value(0).toString());
    const QString speaker = command.client->userId;
    QString listener;
    if (command.name == "chat.addPrivateMessage") {
        listener = command.arguments.value(1).toString();
    } else if (command.name == "chat.chatSay") {
        const QString said = textOf(command.arguments.value(0));
        for (const char *device : {"Microphone", "Camera"}) {
            if (said.contains(device, Qt::CaseInsensitive) && m_room.usersList.find("anna"))
                m_room.conference.force("anna", speaker, QString("force%1Start").arg(device));
        }
        m_materials.show(said);
        const Conversation *chat = m_room.chat.find(command.arguments.value(0).toList().value(2).toString());
        for (const Member &member : chat ? chat->members : std::vector<Member>()) {
            if (member.id != speaker)
                listener = member.id;
        }
    }
    if (listener.isEmpty() || m_room.clientOf(listener))
        return;
    QTimer::singleShot(2s, this, [this, listener, speaker] {
        if (m_room.usersList.find(listener) && m_room.usersList.find(speaker))
            m_room.chat.whisper(listener, "Just between us: I think so too.", speaker);
    });
}

void Company::showFilm(const QString &areaId) {
    const Area *video = m_room.share.find(areaId);
    if (video && !m_films[areaId])
        m_films[areaId] = std::make_unique<Film>(m_room, *video);
}

void Company::greet(Client *client) {
    QTimer::singleShot(4s, client, [this, client] {
        const Person *person = m_room.usersList.find(client->userId);
        if (person && m_room.usersList.find("anna"))
            m_room.chat.say("anna", "Welcome, " + person->name + "!");
    });
}

} // namespace palvant::room
