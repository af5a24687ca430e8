#pragma once

#include "core/modules/BasicModel.h"
#include "lib/records/ObservableList.h"
#include "modules/userslist/model/ClientPresenceStatus.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant::userslist {

using UserPointer = std::shared_ptr<UserVO>;

// The participants in the room. As long as a participant is there, their record and its place in the list
// stay the same.
class UsersListModel final : public BasicModel {
public:
    UsersListModel();

    // In the order in which they came. Only this model adds and removes records.
    ObservableList<UserVO> users;

    Field<int> totalHands{this, "totalHands"};
    Field<int> totalEmotions{this, "totalEmotions"};
    Field<int> totalConnections{this, "totalConnections"}; // participants with a microphone or camera on
    // These two are counted only while a presence check runs.
    Field<int> totalActive{this, "totalActive"};
    Field<int> totalReady{this, "totalReady"};

    Field<bool> ownActivity{this, "ownActivity", true};   // whether this program is in the foreground
    Field<bool> chekingActivity{this, "chekingActivity"}; // whether a presence check runs

    UserPointer getUserById(const QString &id) const { return m_byId.value(id); }
    QString getUserName(const QString &id) const;

    // Updates the records of those who are in the list, and appends the others.
    void updateUsers(const std::vector<UserPointer> &users);
    // Removes all participants who are not in the given list.
    void removeExcessUsers(const std::vector<UserPointer> &users);
    void deleteUsers(const QStringList &ids);

    void dropHands();
    void removeEmotions();
    void updatePresence(const std::vector<std::shared_ptr<ClientPresenceStatus>> &answers);
    void clearPresence(bool withActive = true);

    void clearModel() override;

private:
    struct Count {
        Field<int> &total;
        bool isOfCheck;
        bool (*holds)(const UserVO &);
        QSet<const UserVO *> users{}; // the participants for whom holds() is true
    };

    void removeIf(const std::function<bool(const UserVO &)> &leaves);
    void count(const UserVO &user);
    void announceTotals();
    // Calls the function, which changes several records, and announces the totals only once after it.
    void changeAll(const std::function<void()> &change);

    QHash<QString, UserPointer> m_byId;
    std::array<Count, 5> m_counts;
    bool m_announcesLater = false;
};

} // namespace palvant::userslist
