#include "core/PlayerType.h"
#include "modules/Participant.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/polls/PollsFacade.h"
#include "modules/polls/PollsModule.h"
#include "modules/polls/events/PollEvent.h"
#include "support/LogLines.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::polls;
using room::Poll;
using room::PollAnswer;
using room::Room;

namespace {

const QString OWN_ID = "guest1";

struct Client {
    explicit Client(Room &room) : participant(room, {ModulesNames::PERMISSIONS, ModulesNames::POLLS}) {
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        room.forget();
    }

    // Writes each poll as "name:variant,variant". An open poll has a "*" behind its name, and a "!" if it has
    // started.
    QString all() const {
        QStringList all;
        for (const PollPointer &poll : model.pollsList) {
            QStringList variants;
            for (const VariantPointer &variant : poll->variants)
                variants << variant->text;
            all << poll->name + (poll->open ? "*" : "") + (poll->started ? "!" : "") + ':' +
                       variants.join(',');
        }
        return all.join(' ');
    }

    test::Participant participant;
    PollsModule &polls = participant.modules.polls;
    PollsModel &model = *polls.model();
    AnswersModel &answers = model.activePollAnswers;
};

} // namespace

class PollsTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void cleanup() { PlayerType::setType(PlayerType::MOBILE); }

    void everyKindOfClientAsksForItsOwn_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QStringList>("commands");
        QTest::addColumn<int>("answers");
        const QStringList replay{"polls.getPolls", "polls.getAnswers"};
        QTest::newRow("mobile") << PlayerType::MOBILE << QStringList{"polls.getPolls"} << 0;
        QTest::newRow("web") << PlayerType::WEB
                             << QStringList{"polls.getPolls", "polls.getPollAnswers", "polls.getPollAnswers"}
                             << 1;
        QTest::newRow("replay") << PlayerType::ONLINE_REPLAY << replay << 1;
        QTest::newRow("recorder") << PlayerType::SERVER_RECORD << replay << 1;
    }
    void everyKindOfClientAsksForItsOwn() {
        QFETCH(PlayerType::Type, kind);
        QFETCH(QStringList, commands);
        QFETCH(int, answers);
        Room room;
        Client client(room);
        room.answer("polls.getPolls",
                    room::values(std::vector<Poll>{
                        {.id = "a", .open = true}, {.id = "b", .open = true}, {.id = "c"}}));
        room.polls.answer({.pollId = "a", .values = {{"1"}}});
        room.polls.answer({.pollId = "b", .values = {{"1"}}});
        PlayerType::setType(kind);
        client.polls.controller()->getData();
        QTRY_COMPARE(client.model.activePollId(), "b");
        QTRY_COMPARE(room.commands(), commands);
        QTRY_COMPARE(client.answers.totalAnswersNumber(), answers);
        QCOMPARE(client.model.allAnswers() != nullptr, commands.contains("polls.getAnswers"));
    }

    void followsTheServer() {
        Room room;
        Client client(room);
        const auto call = [&](const QString &command, const QVariantList &arguments) {
            room.call("polls", command, arguments);
        };
        const auto polls = [](const std::vector<Poll> &polls) { return QVariantList{room::values(polls)}; };
        const auto answers = [](const std::vector<PollAnswer> &answers) { return room::values(answers); };
        call("addPolls", polls({{.id = "a", .name = "A", .variants = {{"1", "x"}, {"2", "y"}, {"3", "z"}}},
                                {.id = "b", .name = "B"}}));
        QTRY_COMPARE(client.all(), "A:x,y,z B:");
        const PollPointer a = client.model.pollsList.first();
        const VariantPointer second = a->getVariantByValue("2");
        call("updatePolls", polls({{.id = "a", .name = "A", .variants = {{"4", "new"}, {"2", "Y"}}},
                                   {.id = "c", .name = "C"}}));
        QTRY_COMPARE(client.all(), "A:Y,new B: C:");
        QCOMPARE(ModelsFacade::getPollsList().first(), a);
        QCOMPARE(a->variants.first(), second);

        const PollAnswer own{"1", "a", OWN_ID, "Guest 1", {{"2"}}},
            other{"2", "a", "x", "X", {{"2", true}, {"4"}}};
        call("openPoll", {"a", answers({own})});
        call("openPoll", {"x", answers({other})});
        call("startPoll", {"a"});
        QTRY_COMPARE(client.all(), "A*!:Y,new B: C:");
        QCOMPARE(client.model.getActivePoll(), a);
        QCOMPARE(client.answers.currentOwnAnswer.id(), "1");
        // Some answers come twice.
        PollAnswer changed = own;
        changed.id = "3";
        changed.values = {{"4"}};
        const PollAnswer withoutId{.pollId = "a"}, late{.pollId = "b"};
        call("addActivePollAnswers", {answers({changed, other, withoutId, withoutId, late})});
        QTRY_COMPARE(client.answers.totalAnswersNumber(), 4);
        QCOMPARE(client.answers.currentOwnAnswer.values().front()->value, "4");
        // An answer in a participant's own words doesn't count for a variant, even if it is the same text as
        // the variant's id.
        QCOMPARE(client.answers.getAnswerNumberById("2"), 0);
        QCOMPARE(client.answers.getAnswerNumberById("4"), 2);
        QCOMPARE(client.answers.getAnswerNumberById(), 1);
        QCOMPARE(client.answers.getFreeAnswers().front()->lineOfText(), "X: 2");

        call("stopPoll", {"a"});
        QTRY_COMPARE(client.all(), "A*:Y,new B: C:");
        call("removePoll", {"a"});
        QTRY_COMPARE(client.all(), "B: C:");
        QVERIFY(!a->open && client.model.activePollId->isEmpty() && client.answers.answers.isEmpty());
        QVERIFY(client.answers.currentOwnAnswer.id->isEmpty());
        call("openPoll", {"c", answers({other})});
        call("closePoll", {"b"}); // another host was late
        QTRY_COMPARE(client.model.activePollId(), "c");
        call("closePoll", {"c"});
        QVariantList faulty = polls({{.id = "b", .name = "D"}, {.id = "e"}}).first().toList();
        faulty.removeLast();
        call("updatePolls", {QVariant(faulty)});
        QTRY_COMPARE(room.complaints().size(), 1);
        QCOMPARE(client.all(), "B: C:");
    }

    // Views keep the answers' model, so it has to be emptied, and has to say so.
    void leavingEmptiesAll() {
        Room room;
        room.polls.add({.id = "a", .open = true});
        Client client(room);
        room.polls.answer({.pollId = "a", .userId = OWN_ID});
        QTRY_COMPARE(client.answers.totalAnswersNumber(), 1);
        const QSignalSpy changes(&client.answers, &AnswersModel::answersChanged);
        client.participant.leave();
        QCOMPARE(changes.size(), 1);
        QCOMPARE(client.answers.totalAnswersNumber(), 0);
        QVERIFY(client.answers.answers.isEmpty() && client.answers.currentOwnAnswer.id->isEmpty());
        QVERIFY(client.model.pollsList.isEmpty() && client.model.activePollId->isEmpty());
    }

    void theHostLeadsAPoll() {
        Room room;
        Client client(room);
        PollVO draft;
        draft.type = PollType::MULTIPLE;
        draft.name = "Tea?";
        draft.freeAnswer = true;
        for (const char *text : {"Yes", "No"}) {
            draft.variants.append(std::make_shared<VariantVO>());
            draft.variants.last()->text = text;
        }
        PVAPI::pollCreatePoll(draft);
        QTRY_COMPARE(client.all(), "Tea?:Yes,No");
        const PollPointer poll = client.model.pollsList.first();
        QCOMPARE(poll->type(), PollType::MULTIPLE);

        const auto lead = [&] {
            PollEvent(PollEvent::SELECT, poll).dispatch();
            PVAPI::startPollFromView(*poll);
            PVAPI::updatePollFromView(*poll);
            PVAPI::stopPollFromView(*poll);
            PVAPI::closePollFromView(poll->pollID);
        };
        lead();
        room.permissions.grant(OWN_ID, "roomAdministration");
        QTRY_VERIFY(ModelsFacade::getOwnPermissionByName("roomAdministration")->value);
        QCOMPARE(room.commands(), QStringList("polls.createPoll"));
        lead();
        QVERIFY(room.waitFor("polls.closePoll"));
        QCOMPARE(room.commands().mid(1), QStringList({"polls.openPoll", "polls.startPoll", "polls.updatePoll",
                                                      "polls.stopPoll", "polls.closePoll"}));

        PollEvent(PollEvent::SELECT, poll).dispatch();
        PVAPI::startPollFromView(*poll);
        AnswerVO answer;
        answer.pollId = poll->pollID;
        auto value = std::make_shared<AnswerValueVO>();
        value->value = "Coffee";
        value->free = true;
        answer.values = {value};
        PVAPI::processAnswer(answer);
        QTRY_COMPARE(client.answers.getAnswerNumberById(), 1);
        QCOMPARE(client.answers.currentOwnAnswer.values().front()->value, "Coffee");

        // A change that is sent before the server has answered the start doesn't stop the poll again.
        PVAPI::stopPollFromView(*poll);
        QTRY_VERIFY(!poll->started);
        PVAPI::startPollFromView(*poll);
        PVAPI::updatePollFromView(*poll);
        value->value = "Milk";
        PVAPI::processAnswer(answer);
        QTRY_COMPARE(client.answers.currentOwnAnswer.values().front()->value, "Milk");

        // Nor does it open a poll again that was just closed.
        PVAPI::closePollFromView(poll->pollID);
        PVAPI::updatePollFromView(*poll);
        PVAPI::pollCreatePoll(draft);
        QTRY_COMPARE(client.all(), "Tea?:Yes,No Tea?:Yes,No");

        // Not even if another host has closed it.
        PollEvent(PollEvent::SELECT, poll).dispatch();
        QTRY_VERIFY(poll->open);
        room.hold("polls.updatePoll");
        PVAPI::updatePollFromView(*poll);
        QVERIFY(room.waitFor("polls.updatePoll"));
        room.call("polls", "closePoll", {poll->pollID()});
        QTRY_VERIFY(!poll->open);
        room.forget();
        room.release("polls.updatePoll");
        QVERIFY(room.waitFor("polls.closePoll"));
        QTRY_VERIFY(!poll->open);
        QCOMPARE(room.complaints(), QStringList());
    }

    // The connection is lost before a poll starts. Another change in the next meeting doesn't start it.
    void aLostChangeStaysLost() {
        Room room;
        room.personalData.role = room::Permissions::HOST;
        room.polls.add({.id = "a", .name = "Tea?"});
        Client client(room);
        room.hold("polls.startPoll");
        PVAPI::startPollFromView(*client.model.getPollById("a"));
        QVERIFY(room.waitFor("polls.startPoll"));
        client.participant.leave();
        QTRY_VERIFY(room.clients().empty());
        client.participant.enter();
        QTRY_COMPARE(client.all(), "Tea?:");
        PollVO changed;
        changed.update(*client.model.getPollById("a"));
        changed.name = "Coffee?";
        PVAPI::updatePollFromView(changed);
        QTRY_COMPARE(client.all(), "Coffee?:");
    }

    void theLogTellsNoAnswers() {
        Room room;
        room.polls.add({.id = "a", .name = "Tea?", .open = true, .started = true});
        room.polls.answer({.pollId = "a", .values = {{"Coffee", true}}});
        const test::LogLines log;
        PlayerType::setType(PlayerType::WEB);
        Client client(room);
        QTRY_COMPARE(client.answers.totalAnswersNumber(), 1);
        PlayerType::setType(PlayerType::ONLINE_REPLAY);
        client.polls.controller()->getData();
        QTRY_VERIFY(client.model.allAnswers());

        AnswerVO answer;
        answer.pollId = "a";
        answer.values = {std::make_shared<AnswerValueVO>()};
        answer.values().front()->value = "Coffee";
        PVAPI::processAnswer(answer);
        QTRY_COMPARE(client.answers.totalAnswersNumber(), 2);
        const QVariantList all{
            room::values(std::vector<PollAnswer>{{.pollId = "a", .values = {{"Coffee"}}}})};
        room.call("polls", "addAnswers", all);
        room.call("polls", "openPoll", {"a", all.first()});
        QTRY_COMPARE(client.answers.totalAnswersNumber(), 1);
        room.fail("polls.processPollAnswer", QVariantMap{{"code", "Full"}, {"description", "No Coffee"}});
        PVAPI::processAnswer(answer);
        QTRY_VERIFY(log.lines.contains("processPollAnswer returned error Full"));
        QVERIFY(!log.lines.filter("Tea?").isEmpty());
        QCOMPARE(log.lines.filter("Coffee"), QStringList());
    }
};

PALVANT_SUITE(PollsTest)
#include "PollsTest.moc"
