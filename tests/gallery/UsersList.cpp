/*
 * Shows the participants tab with a crowd, with very few people and with nobody. Each picture
 * creates the widget with its modules, adds people to the users model and calls show() last, so
 * the view starts with complete data. The long list mixes roles, device states, raised hands,
 * emotions, long names and scripts.
 */
#include "gallery/Gallery.h"
#include "gallery/People.h"
#include "mobile/userslist/UsersView.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/userslist/UsersListModule.h"
#include "room/Pictures.h"

#include <QVBoxLayout>

using namespace palvant;
using namespace palvant::userslist;

namespace {

// The tab with the participants, and all that it needs.
class People : public QWidget {
public:
    People() {
        personalData.model()->userId = "1";
        // People refer to a role by these ids, so the texts given to add() must match them.
        for (const auto &[id, colour] : {std::pair("host", "#e0a030"), std::pair("speaker", "#3aa0d8")}) {
            auto role = std::make_shared<permissions::RoleVO>();
            role->id = id;
            role->ico = room::badge(colour);
            permissions.model()->updateRoles({role});
        }
    }

    // `devices` holds the states of microphone, camera and desktop: "+" is on, "-" is off, "." means that the
    // participant has no permission.
    void add(const QString &name, const QString &role = "", const QString &devices = "--.", bool hand = false,
             const QString &emotion = "") {
        addPerson(*usersList.model(), name, role, devices, hand, emotion);
    }

    // Call this once: a widget accepts just one layout.
    QWidget *show() {
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(0, 0, 0, 0);
        column->addWidget(new mobile::UsersView);
        return this;
    }

private:
    personaldata::PersonalDataModule personalData;
    UsersListModule usersList{std::make_shared<UsersListModel>()};
    permissions::PermissionsModule permissions{std::make_shared<permissions::PermissionsModel>()};
};

} // namespace

PICTURE(usersList) {
    auto *people = new People;
    const bool russian = scene.language == "ru";
    people->add(russian ? "Анна Петрова" : "Anna Peterson", "host", "++-");
    people->add(russian ? "Ада Лавлейс" : "Ada Lovelace", "", "--.", true);
    people->add(russian ? "Борис Климов" : "Boris Klimov", "speaker", "+-+");
    people->add(russian ? "Вера Ильина" : "Vera Ilyina", "", "--.", false, UserVO::AGREE);
    people->add(russian ? "Георгий" : "George", "", "...", true, UserVO::DISAGREE);
    people->add(russian ? "Дарья Константинопольская-Вознесенская, отдел развития"
                        : "Margaret Featherstonehaugh-Cholmondeley, Development",
                "speaker", "++-", true, UserVO::SAD);
    // A name written from right to left, the same in both languages, among names that run from
    // left to right.
    people->add("محمد الأمين", "", "--.");
    people->add("[Guest 12]", "", "--.", false, UserVO::SAD);
    // Adds 27 guests, enough for a long list. Those divisible by 5, such as 15 and 20, have the
    // microphone on; 18, 27 and 36 raise a hand.
    for (int i = 13; i < 40; ++i)
        people->add(QString(russian ? "[Гость %1]" : "[Guest %1]").arg(i), "", i % 5 ? "--." : "+-.",
                    i % 9 == 0);
    return people->show();
}

PICTURE(usersListOfOne) {
    auto *people = new People;
    // The empty name is passed on as it is.
    people->add("");
    people->add("Ada");
    return people->show();
}

PICTURE(usersListEmpty) {
    return (new People)->show();
}
