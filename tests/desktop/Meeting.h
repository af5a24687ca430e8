#pragma once

#include "Program.h"
#include "platform/media/Devices.h"

#include <QAbstractButton>

namespace palvant::test {

// A participant at a computer, in a room with nobody else.
struct Meeting {
    explicit Meeting(const QString &role = room::Permissions::HOST)
        : program((media::Devices::instance().use(media::Devices::Kind::Test), room.personalData.role = role,
                   room.link())) {}

    // And the bar is laid out.
    bool enter() {
        const bool isThere = program.waitForRoom() && QTest::qWaitFor([this] {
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
};

} // namespace palvant::test
