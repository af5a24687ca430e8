#include "modules/userslist/UsersListModel.h"

#include "modules/chat/ChatFacade.h"

namespace palvant::userslist {

UsersListModel::UsersListModel()
    : m_counts{{{totalHands, false, [](const UserVO &user) { return user.hand(); }},
                {totalEmotions, false, [](const UserVO &user) { return !user.emotions->isEmpty(); }},
                {totalConnections, false,
                 [](const UserVO &user) {
                     return user.videoStatus() == UserVO::ON || user.audioStatus() == UserVO::ON;
                 }},
                {totalActive, true, [](const UserVO &user) { return user.active(); }},
                {totalReady, true, [](const UserVO &user) { return user.ready(); }}}} {
    connect(&users, &ObservableListBase::recordChanged, this, [this](Record *user) {
        count(static_cast<const UserVO &>(*user));
        if (!m_announcesLater)
            announceTotals();
    });
}

QString UsersListModel::getUserName(const QString &id) const {
    const UserPointer user = getUserById(id);
    return user ? user->name : QString("");
}

void UsersListModel::updateUsers(const std::vector<UserPointer> &incoming) {
    changeAll([&] {
        std::vector<UserPointer> newcomers;
        QHash<QString, QString> names; // of those who were here before, by id
        names.reserve(qsizetype(incoming.size()));
        for (const UserPointer &user : incoming) {
            if (const UserPointer known = getUserById(user->id)) {
                known->update(*user);
                names.insert(known->id, known->name);
            } else {
                m_byId.insert(user->id, user);
                newcomers.push_back(user);
            }
        }
        users.append(newcomers);
        for (const UserPointer &user : newcomers)
            count(*user);
        if (!names.isEmpty())
            PVAPI::updateSenderName(names);
    });
}

void UsersListModel::removeExcessUsers(const std::vector<UserPointer> &staying) {
    QSet<QString> ids;
    for (const UserPointer &user : staying)
        ids.insert(user->id);
    removeIf([&](const UserVO &user) { return !ids.contains(user.id); });
}

void UsersListModel::deleteUsers(const QStringList &ids) {
    changeAll([&] {
        const QSet<QString> leaving(ids.begin(), ids.end());
        removeIf([&](const UserVO &user) { return leaving.contains(user.id); });
    });
}

void UsersListModel::dropHands() {
    changeAll([this] {
        for (const UserPointer &user : users)
            user->hand = false;
    });
}

void UsersListModel::removeEmotions() {
    changeAll([this] {
        for (const UserPointer &user : users)
            user->emotions = "";
    });
}

void UsersListModel::updatePresence(const std::vector<std::shared_ptr<ClientPresenceStatus>> &answers) {
    changeAll([&] {
        for (const auto &answer : answers) {
            if (const UserPointer user = getUserById(answer->id)) {
                user->active = answer->active;
                user->ready = answer->ready;
            }
        }
    });
}

void UsersListModel::clearPresence(bool withActive) {
    changeAll([&] {
        for (const UserPointer &user : users) {
            if (withActive)
                user->active = false;
            user->ready = false;
        }
    });
    if (withActive)
        totalActive = 0;
    totalReady = 0;
}

void UsersListModel::clearModel() {
    BasicModel::clearModel();
    m_byId.clear();
    users.clear();
    for (Count &one : m_counts)
        one.users.clear();
}

void UsersListModel::removeIf(const std::function<bool(const UserVO &)> &leaves) {
    users.removeCrowd([&](const UserVO &user) {
        if (!leaves(user))
            return false;
        m_byId.remove(user.id);
        for (Count &one : m_counts)
            one.users.remove(&user);
        return true;
    });
}

void UsersListModel::count(const UserVO &user) {
    for (Count &one : m_counts) {
        if (one.holds(user))
            one.users.insert(&user);
        else
            one.users.remove(&user);
    }
}

void UsersListModel::announceTotals() {
    for (const Count &one : m_counts) {
        if (!one.isOfCheck || chekingActivity)
            one.total = int(one.users.size());
    }
}

void UsersListModel::changeAll(const std::function<void()> &change) {
    {
        const QScopedValueRollback later(m_announcesLater, true);
        change();
    }
    announceTotals();
}

} // namespace palvant::userslist
