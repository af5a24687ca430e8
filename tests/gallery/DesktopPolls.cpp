#include "desktop/polls/CreatePollView.h"
#include "desktop/polls/PollsFreeAnswersList.h"
#include "desktop/polls/PollsList.h"
#include "desktop/polls/PollsView.h"
#include "gallery/Gallery.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

using namespace palvant;
using namespace palvant::polls;
using permissions::PermissionVO;

namespace {

// A room with its poll window.
class Room : public QWidget {
public:
    Room(const gallery::Scene &scene, bool isHost) {
        modules.personalData.model()->setUserId("me");
        ModelsFacade::getOwnPermissionByName(PermissionVO::ROOM_ADMINISTRATION)->value = isHost;
        resize(scene.size);
        new PopUpLayer(this);
        auto *area = new ResizableWindowsContainer(this);
        area->resize(scene.size);
        area->setWindowsChangeable(true);
        const auto settings = std::make_shared<controlpanel::ModuleViewSettingsVO>();
        settings->name = settings->uid = "pollWindow";
        settings->xPercent = settings->yPercent = 5;
        auto *window = new desktop::PollsView(settings);
        window->updatePodParams();
        area->add(window);
    }

    // Opens a poll that ten participants have answered.
    PollPointer open(const QString &type) {
        auto poll = std::make_shared<PollVO>();
        poll->pollID = type;
        poll->name =
            "When should we meet again, so that everybody can come and nobody has to get up at night?";
        poll->type = type;
        poll->freeAnswer = poll->started = true;
        for (const char *text : {"Monday", "Tuesday", "Any other day, as long as it is in the afternoon"}) {
            auto variant = std::make_shared<VariantVO>();
            variant->text = text;
            variant->value = QString::number(poll->variants.size());
            poll->variants.append(variant);
        }
        model.addUpdatePolls({poll});
        std::vector<AnswerPointer> answers;
        for (int i = 0; i < 10; ++i) {
            auto value = std::make_shared<AnswerValueVO>();
            value->free = i % 5 == 4;
            value->value = value->free ? "At the weekend" : QString::number(i % 3);
            auto answer = std::make_shared<AnswerVO>();
            answer->id = QString::number(i);
            answer->pollId = type;
            answer->userName = "Mei Tanaka";
            answer->userId = i == 9 ? "me" : "mei" + answer->id;
            answer->values = {value};
            answers.push_back(answer);
        }
        model.openPoll(type, answers);
        return poll;
    }

    // The views must be deleted before the modules.
    ~Room() { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    Modules modules;
    PollsModel &model = *modules.polls.model();
};

} // namespace

DESKTOP_PICTURE(desktopPollOfHost) {
    auto *room = new Room(scene, true);
    room->open(PollType::MULTIPLE);
    return room;
}

DESKTOP_PICTURE(desktopPollOfParticipant) {
    auto *room = new Room(scene, false);
    room->open(PollType::SINGLE);
    return room;
}

DESKTOP_PICTURE(desktopPollNotStarted) {
    auto *room = new Room(scene, true);
    const PollPointer poll = room->open(PollType::SINGLE);
    poll->started = false;
    poll->name = QString("A question that is longer than the window scrolls with its answers. ").repeated(15);
    room->model.activePollAnswers.clearOwnAnswer();
    return room;
}

DESKTOP_PICTURE(desktopPollNone) {
    return new Room(scene, true);
}

DESKTOP_PICTURE(desktopPollLists) {
    auto *room = new Room(scene, true);
    room->open(PollType::SINGLE);
    auto *answers = new desktop::PollsFreeAnswersList;
    answers->open(room);
    answers->move(20, 20);
    auto *polls = new desktop::PollsList;
    polls->open(room);
    polls->move(scene.size.width() - polls->width() - 20, 20);
    return room;
}

DESKTOP_PICTURE(desktopPollCreation) {
    auto *room = new Room(scene, true);
    auto *dialog = new desktop::CreatePollView;
    dialog->open(room, true);
    for (const char *variant : {"Yes", "No", ""}) {
        for (auto *button : dialog->findChildren<QPushButton *>()) {
            if (button->accessibleName() == text("poll", "btnAddVariant") ||
                button->text() == text("poll", "btnAddVariant"))
                button->click();
        }
        dialog->findChildren<RoundedTextInput *>().last()->setText(variant);
    }
    return room;
}
