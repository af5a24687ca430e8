#pragma once

#include "Program.h"
#include "platform/media/Devices.h"

#include <QAbstractButton>

namespace palvant::test {

// A participant at a computer, in a room with the others.
struct Meeting {
    explicit Meeting(const QString &role = room::Permissions::HOST, const QList<room::Person> &others = {})
        : program(prepare(role, others)) {}

    // Waits until the participant is in the room and the buttons of the bar are there.
    bool enter() {
        const bool isThere = program.waitForRoom() && waitFor([this] {
                                 return program.user.find("Camera") && program.user.find("Microphone");
                             });
        QCoreApplication::processEvents();
        return isThere;
    }

    bool press(const QString &name) { return program.user.press(name); }
    bool isLit(const QString &name) {
        const auto *button = qobject_cast<QAbstractButton *>(program.user.find(name));
        return button && button->isChecked();
    }
    const room::Person &own() { return *room.usersList.find("guest1"); }

    room::Room room;
    Program program;

private:
    QString prepare(const QString &role, const QList<room::Person> &others) {
        media::Devices::instance().use(media::Devices::Kind::Test);
        room.personalData.role = role;
        for (const room::Person &person : others)
            room.usersList.add(person);
        return room.link();
    }
};

} // namespace palvant::test
