#pragma once

#include "modules/userslist/UsersListModel.h"

namespace palvant::userslist {

// `devices` holds the states of microphone, camera and desktop: "+" is on, "-" is off, "." means that the
// participant has no permission.
inline void addPerson(UsersListModel &people, const QString &name, const QString &role,
                      const QString &devices, bool hand, const QString &emotion) {
    auto user = std::make_shared<UserVO>();
    user->id = QString::number(people.users.size());
    user->name = name;
    user->role = role;
    const auto status = [&](int device) {
        return devices[device] == '+' ? UserVO::ON : devices[device] == '-' ? UserVO::OFF : UserVO::NO_RIGHTS;
    };
    user->audioStatus = status(0);
    user->videoStatus = status(1);
    user->desktopStatus = status(2);
    user->hand = hand;
    user->emotions = emotion;
    people.updateUsers({user});
}

} // namespace palvant::userslist
