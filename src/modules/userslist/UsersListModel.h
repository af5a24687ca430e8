#pragma once

#include "core/modules/BasicModel.h"
#include "lib/records/ObservableList.h"
#include "modules/userslist/model/ClientPresenceStatus.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant::userslist {

using UserPointer = std::shared_ptr<UserVO>;

// Who is in the room. A participant keeps their record, and their place in the list, for as long as they
// stay.
class UsersListModel final : public BasicModel {
public:
    UsersListModel();

    // In the order in which they came. Only this model changes which records are in it.
    ObservableList<UserVO> users;

    Field<int> totalHands{this, "totalHands"};
    Field<int> totalEmotions{this, "totalEmotions"};
    Field<int> totalConnections{this, "totalConnections"}; // those who broadcast sound, a picture or both
    // Counted while a presence check runs.
    Field<int> totalActive{this, "totalActive"};
    Field<int> totalReady{this, "totalReady"};

    Field<bool> ownActivity{this, "ownActivity", true}; // this program is in the foreground
    Field<bool> chekingActivity{this, "chekingActivity"};

    UserPointer getUserById(const QString &id) const { return m_byId.value(id); }
    QString getUserName(const QString &id) const;

    // Newcomers go to the end.
    void updateUsers(const std::vector<UserPointer> &users);
    // All whom the new list doesn't name.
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
        QSet<const UserVO *> users{}; // for whom it holds
    };

    void removeIf(const std::function<bool(const UserVO &)> &leaves);
    void count(const UserVO &user);
    void announceTotals();
    // Announces the totals once, after all that the function changes.
    void changeAll(const std::function<void()> &change);

    QHash<QString, UserPointer> m_byId;
    std::array<Count, 5> m_counts;
    bool m_announcesLater = false;
};

} // namespace palvant::userslist
