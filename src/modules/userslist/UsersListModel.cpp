#include "modules/userslist/UsersListModel.h"

#include "modules/chat/ChatFacade.h"

namespace palvant::userslist {

UsersListModel::UsersListModel() {
    connect(&users, &ObservableListBase::recordChanged, this,
            [this](Record *, const QString &field) { userChanged(field); });
}

QString UsersListModel::getUserName(const QString &id) const {
    const UserPointer user = getUserById(id);
    return user ? user->name : QString("");
}

void UsersListModel::updateUsers(const std::vector<UserPointer> &incoming) {
    changeAll([&] {
        std::vector<UserPointer> newcomers, changed;
        for (const UserPointer &user : incoming) {
            if (const UserPointer known = getUserById(user->id)) {
                known->update(*user);
                changed.push_back(known);
            } else {
                m_byId.insert(user->id, user);
                newcomers.push_back(user);
            }
        }
        users.append(newcomers);
        if (!changed.empty())
            PVAPI::updateSenderName(changed);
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
    for (const UserPointer &user : users)
        user->emotions = "";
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
}

void UsersListModel::removeIf(const std::function<bool(const UserVO &)> &leaves) {
    users.removeIf([&](const UserVO &user) { return leaves(user) && m_byId.remove(user.id); });
}

void UsersListModel::userChanged(const QString &field) {
    if (m_countsLater)
        return;
    if (field == "hand")
        countHands();
    else if (field == "audioStatus" || field == "videoStatus")
        countActiveTranslations();
    else if (field == "active" || field == "ready")
        countPresence();
}

void UsersListModel::changeAll(const std::function<void()> &change) {
    {
        const QScopedValueRollback later(m_countsLater, true);
        change();
    }
    countHands();
    countActiveTranslations();
    countPresence();
}

void UsersListModel::countHands() {
    totalHands = count([](const UserVO &user) { return user.hand(); });
}

void UsersListModel::countActiveTranslations() {
    totalConnections = count([](const UserVO &user) {
        return user.videoStatus() == UserVO::ON || user.audioStatus() == UserVO::ON;
    });
}

void UsersListModel::countPresence() {
    if (!chekingActivity)
        return;
    totalActive = count([](const UserVO &user) { return user.active(); });
    totalReady = count([](const UserVO &user) { return user.ready(); });
}

int UsersListModel::count(bool (*holds)(const UserVO &)) const {
    int total = 0;
    for (const UserPointer &user : users)
        total += holds(*user);
    return total;
}

} // namespace palvant::userslist
