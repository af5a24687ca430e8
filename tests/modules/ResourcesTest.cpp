#include "core/Const.h"
#include "core/PlayerType.h"
#include "lib/store/Cookies.h"
#include "lib/store/Storage.h"
#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/polls/PollsModule.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "modules/resources/events/UploadingResourceEvent.h"
#include "modules/userslist/UsersListModule.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::resources;
using room::Portal;
using room::Room;

namespace {

struct Client {
    explicit Client(Room &room)
        : participant(room, {ModulesNames::PERMISSIONS, ModulesNames::USERSLIST, ModulesNames::CHAT,
                             ModulesNames::RESOURCES, ModulesNames::POLLS}) {
        participant.enter();
    }
    void arrive() { QTRY_VERIFY(participant.notices.contains("Room")); }

    QString names(const ObservableList<ResourceVO> &list) const {
        QStringList all;
        for (const ResourcePointer &resource : list)
            all << resource->name;
        return all.join(' ');
    }
    QString all() const { return names(model.resourceList); }
    QString shared() const { return names(model.sharedResourceList); }

    test::Participant participant;
    ResourceModule &resources = participant.modules.resources;
    ResourceModel &model = *resources.model();
    polls::PollsModule &polls = participant.modules.polls;
};

// Collects the names of files whose upload has failed.
class Failures final : public QObject {
public:
    Failures() {
        StaticDispatcher::instance().subscribe(UploadingResourceEvent::ERROR, this, &Failures::note);
    }
    QStringList names;

private:
    void note(const UploadingResourceEvent &event) { names << event.resource->name; }
};

} // namespace

class ResourcesTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(test::installTexts());
        Storage::setDirectory(m_directory.path());
    }

    void readsLinks_data() {
        QTest::addColumn<QString>("path");
        QTest::addColumn<QString>("service");
        const auto row = [](const char *path, const QString &service) {
            QTest::newRow(path) << path << service;
        };
        row("https://www.youtube.com/watch?v=abcdefghijk&t=5", "youtube abcdefghijk");
        row("https://youtu.be/abcdefghijk?t=5", "youtube abcdefghijk");
        row("https://youtu.be/abcdefghij", "youtube");
        row("https://www.youtube.com/embed/abcdefghijk", "abcdefghijk");
        row("https://www.youtube.com/watch?a=1&v=abcdefghijkl", "youtube");
        row("https://vimeo.com/channels/a/12345?b=1#c", "vimeo 12345 converted");
        row("https://vimeo.com/about", "vimeo converted");
        row("https://example.org/a%20%D0%B1", "");
        row("files/100%2", "");
        row("files/100%D0", "");
        row("files/100%2520", "");
    }
    void readsLinks() {
        QFETCH(QString, path);
        QFETCH(QString, service);
        ResourceVO link;
        link.type = ResourceVO::URL;
        link.path = path;
        QStringList found;
        if (link.isYouTubeUrl())
            found << "youtube";
        if (!link.youTubeIdByPath().isNull())
            found << link.youTubeIdByPath();
        const bool isVimeo = link.isViewable();
        QCOMPARE(link.isVimeoURL(), isVimeo);
        if (isVimeo)
            found << "vimeo";
        if (link.vimeoClipId() != 0)
            found << QString::number(link.vimeoClipId());
        if (!link.convertStatus->isEmpty())
            found << link.convertStatus;
        QCOMPARE(found.join(' '), service);
        QCOMPARE(link.clone()->path(), path.replace("%20%D0%B1", " б").replace("%25", "%"));
    }

    void tellsSizes() {
        const std::pair<int, QString> sizes[]{{0, "0 KB"},
                                              {1024, "1024 KB"},
                                              {1025, "1 MB"},
                                              {1536, "1.5 MB"},
                                              {1024 * 1024, "1024 MB"},
                                              {1024 * 1024 + 1, "1 GB"},
                                              {1024 * 1536, "1.5 GB"}};
        ResourceVO file;
        for (const auto &[size, text] : sizes) {
            file.size = size;
            QCOMPARE(file.sizeFormated(), text);
        }
    }

    void aListStartsTheNextModule_data() {
        QTest::addColumn<QString>("command");
        QTest::addColumn<QVariant>("answer");
        QTest::addColumn<int>("size"); // -1: no list
        const QVariantList file{"1", true, "", false, "A", "", "", 1500, "url", "", "", "", ""};
        const QVariantList poll{"", "1", "A", false, false, 0, false, false};
        for (const auto &[command, record] :
             {std::pair("resources.getResourcesList", file), std::pair("polls.getPolls", poll)}) {
            const auto row = [&](const char *what, const QVariant &answer, int size) {
                QTest::addRow("%s: %s", command, what) << QString(command) << answer << size;
            };
            QVariantList other = record;
            other.replace(other.indexOf("1"), "2");
            row("a list", QVariantList{2} + record + other, 2);
            row("an empty list", QVariantList{0}, 0);
            row("nothing", {}, -1);
            row("no list", "none", -1);
            QVariantList mistyped = other;
            mistyped.replace(mistyped.indexOf(false), "false");
            row("a mistyped value", QVariantList{2} + record + mistyped, -1);
            other.replace(other.indexOf("2"), QVariant());
            row("no id", QVariantList{2} + other + record, 1);
        }
    }
    void aListStartsTheNextModule() {
        QFETCH(QString, command);
        QFETCH(QVariant, answer);
        QFETCH(int, size);
        Room room;
        room.answer(command, answer);
        room.answer("resources.getSettingsParameter", "false");
        Client client(room);
        const bool isFirst = command.startsWith("resources");
        const auto hasNext = [&] {
            return isFirst ? room.commands().contains("polls.getPolls")
                           : client.participant.notices.contains("Room");
        };
        const auto held = [&] {
            return isFirst ? client.model.resourceList.size() : client.polls.model()->pollsList.size();
        };
        QVERIFY(room.waitFor(isFirst ? "resources.getSettingsParameter" : command));
        room.call("resources", "changeSettingsParameter", {"allowUpload", "true"});
        QTRY_VERIFY(client.model.allowUpload);
        if (size < 0) {
            QVERIFY(!hasNext());
            QCOMPARE(held(), 0);
            // A list that the server sends later starts the next module.
            room.call(command.section('.', 0, 0), isFirst ? "addResources" : "addPolls",
                      {QVariant(QVariantList{0})});
        }
        QTRY_VERIFY(hasNext());
        QCOMPARE(held(), std::max(size, 0));
    }

    // Nobody can add files to a recording, so limits and settings aren't requested.
    void aReplayAsksForTheListAlone() {
        Room room;
        Client client(room);
        client.arrive();
        room.forget();
        PlayerType::setType(PlayerType::ONLINE_REPLAY);
        const auto back = qScopeGuard([] { PlayerType::setType(PlayerType::MOBILE); });
        client.resources.controller()->getData();
        client.polls.controller()->getData();
        QVERIFY(room.waitFor("polls.getPolls"));
        QCOMPARE(room.commands().mid(0, 2), QStringList({"resources.getResourcesList", "polls.getPolls"}));
    }

    void followsTheServer() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        room.resources.add({.id = "c", .name = "C", .userId = "anna"});
        Client client(room);
        client.arrive();
        const ResourcePointer c = PVAPI::resourceGetResourceById("c");
        const auto call = [&](const QString &command, const QVariant &argument) {
            room.call("resources", command, {argument});
        };
        call("addResources", room::values(std::vector<room::Resource>{
                                 {.id = "b", .isShared = true, .name = "B", .path = "http://imba.tv/1"},
                                 {.id = "a", .name = "A", .size = 1500},
                                 {.id = "c", .isShared = true, .name = "0"}}));
        QTRY_COMPARE(client.all(), "0 A B");
        QCOMPARE(client.shared(), "0 B");
        QCOMPARE(client.model.resourceList.first(), c);
        QCOMPARE(PVAPI::resourceGetAvailableMobileResources(),
                 std::vector{PVAPI::resourceGetResourceById("b")});
        QCOMPARE(toArgument(*ModelsFacade::getResourceById("a")).toList().value(7), 1024);
        call("addResources",
             QVariantList{1, "film", true, "", false, "", "", "", 3e9, "video", "", "", "", ""});
        QTRY_VERIFY(ModelsFacade::getResourceById("film"));
        QCOMPARE(ModelsFacade::getResourceById("film")->sizeFormated(), "2.8 GB");
        QCOMPARE(toArgument(*ModelsFacade::getResourceById("film")).toList().value(7), 2999999488.);
        call("deleteResource", "film");
        QTRY_COMPARE(client.all(), "0 A B");

        call("updateResource",
             room::values(room::Resource{.id = "c", .isShared = true, .name = "D", .userId = "anna"}));
        call("updateResource", room::values(room::Resource{
                                   .id = "a", .convertStatus = "converted", .isShared = true, .name = "A"}));
        call("updateResource", room::values(room::Resource{.id = "x", .name = "X"}));
        QTRY_COMPARE(client.shared(), "A B D");
        QCOMPARE(client.all(), "A B D");
        QCOMPARE(PVAPI::resourceGetAvailableMobileResources(),
                 (std::vector{client.model.resourceList.first(), client.model.resourceList.at(1)}));
        room.usersList.change("anna", [](room::Person &person) { person.name = "Countess"; });
        QTRY_COMPARE(c->userName(), "Countess");

        call("deleteResource", "b");
        call("deleteResource", "x");
        call("updateResource", room::values(room::Resource{.id = "c", .name = "D"}));
        QTRY_COMPARE(client.shared(), "A");
        QCOMPARE(client.all(), "A D");
        QCOMPARE(room.complaints(), QStringList());

        client.participant.leave();
        QCOMPARE(client.all() + client.shared(), "");
        QVERIFY(!client.model.allowUpload && !client.model.fileLimitations());
    }

    void sendsWhatTheParticipantDoes() {
        Room room;
        Client client(room);
        client.arrive();
        QTRY_VERIFY(client.model.fileLimitations());
        QCOMPARE(client.model.fileLimitations()->fileSize, 20);
        QVERIFY(client.model.fileLimitations()->fileExtensions.startsWith("doc"));
        PVAPI::addLink("Site", " \thttp://a.example/a b\n", false);
        QTRY_COMPARE(client.all(), "Site");
        const ResourcePointer link = client.model.resourceList.first();
        QCOMPARE(link->path(), "http://a.example/a b");

        // Two changes over a slow line: the second one keeps the first.
        PVAPI::renameResource(link->id, "Page");
        PVAPI::setResourceShared(link->id, true);
        QTRY_COMPARE(client.shared(), "Page");
        PVAPI::convertResource(link->id);
        PVAPI::setResorceParameter("allowUpload", "True");
        QTRY_VERIFY(!client.model.allowUpload);
        PVAPI::deleteResource(link->id);
        QTRY_COMPARE(client.all(), "");
        PVAPI::renameResource(link->id, "Site"); // the dialog was still open
        QCOMPARE(room.complaints(), QStringList());
    }

    void filesGoOneAfterAnother() {
        Room room;
        Client client(room);
        client.arrive();
        const Failures failures;
        const auto sent = [&] {
            QStringList names;
            for (const Portal::Request &request : room.portal.requests())
                names << request.form.value("fileName");
            return names.join(' ');
        };
        room.portal.next({.body = "1"});
        room.portal.next({.status = 500});
        room.portal.next(Portal::Reply::hangUp());
        room.portal.next({.body = "0"});
        const UploadPointer taken = fileOf("taken"), cancelled = fileOf("cancelled"),
                            last = fileOf("отчёт\"");
        last->name = "Отчёт";
        last->shared = true;
        const auto nowhere =
            std::make_shared<UploadingResourceVO>(std::make_shared<FileReference>("/nowhere"));
        for (const UploadPointer &file :
             {fileOf("refused"), fileOf("failed"), fileOf("lost"), taken, cancelled, nowhere, last})
            PVAPI::uploadResource(file);
        QCOMPARE(Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, "resourcesPanelOpened"), true);

        // The portal has accepted this file. The next one waits until the server has processed it.
        QTRY_VERIFY(!ModelsFacade::getUploadingResourceByKey(taken->key));
        QCOMPARE(sent(), "refused failed lost taken");
        QVERIFY(client.model.isNowUploading);
        room.portal.hold();
        // If something happens to other files, the next upload still waits.
        PVAPI::resourceUploadedCanceled(nowhere);
        room.call("resources", "processResourceUpload", {"another", true});
        room.call("resources", "processResourceUpload", {taken->key, true});
        room.call("resources", "processResourceUpload", {taken->key, true});
        QTRY_COMPARE(sent(), "refused failed lost taken cancelled");
        PVAPI::resourceUploadedCanceled(cancelled);
        QTRY_COMPARE(sent(), "refused failed lost taken cancelled отчёт\"");
        QCOMPARE(ModelsFacade::getUploadingResourceByUid(last->uid), client.model.getNexUploadingResource());
        room.portal.release();
        QTRY_COMPARE(client.shared(), "Отчёт");
        QTRY_VERIFY(!client.model.isNowUploading);
        QCOMPARE(failures.names, QStringList({"refused", "failed", "lost", "taken"}));

        const Portal::Request &request = room.portal.requests().back();
        QCOMPARE(request.path, "/Do");
        QCOMPARE(request.form, (QMap<QString, QString>{{"autoConvert", "false"},
                                                       {"doaction", "UploadResource"},
                                                       {"file", "text"},
                                                       {"fileName", "отчёт\""},
                                                       {"key", last->key},
                                                       {"name", "Отчёт"},
                                                       {"resourcetype", ""},
                                                       {"scopeName", room.roomName},
                                                       {"shared", "true"},
                                                       {"userId", "guest1"}}));
        QVERIFY(request.body.contains("; filename=\"отчёт%22\"\r\n"));
    }

    // The server can report that the file is done before the portal has answered.
    void aFileThatTheServerHasAlreadyIsDone() {
        Room room;
        Client client(room);
        client.arrive();
        const Failures failures;
        room.portal.hold();
        const UploadPointer first = fileOf("first");
        PVAPI::uploadResource(first);
        PVAPI::uploadResource(fileOf("second"));
        QTRY_COMPARE(room.portal.requests().size(), 1u);
        QTRY_VERIFY(first->converting);
        room.call("resources", "processResourceUpload", {first->key, false});
        QTRY_COMPARE(room.portal.requests().size(), 2u);
        room.portal.release();
        QTRY_VERIFY(!client.model.isNowUploading);
        QCOMPARE(failures.names, QStringList());
        QCOMPARE(room.portal.requests().size(), 2u);
    }

    void filesComeBack_data() {
        QTest::addColumn<int>("status");
        QTest::addColumn<QString>("before"); // the content of the file before the download
        QTest::newRow("a new one") << 200 << "";
        QTest::newRow("in place of another") << 200 << "other";
        QTest::newRow("refused") << 404 << "";
        QTest::newRow("refused, and the other one stays") << 404 << "other";
        QTest::newRow("a lost line") << 0 << "";
    }
    void filesComeBack() {
        QFETCH(int, status);
        QFETCH(QString, before);
        Room room;
        Client client(room);
        client.arrive();
        const QString path = m_directory.filePath(QString("saved%1%2").arg(status).arg(before));
        if (!before.isEmpty()) {
            QFile file(path);
            QVERIFY(file.open(QFile::WriteOnly) && file.write(before.toUtf8()) > 0);
        }
        QSignalSpy failures(client.resources.controller(), &ResourceController::downloadFailed);
        room.portal.files["/files"] = {.status = status, .body = "text", .type = "text/plain"};
        ResourceVO file;
        file.id = "a&b";
        file.name = "Report";
        file.originalPath = "files?name=отчёт #1";
        PVAPI::downloadResource(file, path);
        QTRY_VERIFY(!failures.isEmpty() || QFileInfo(path).size() == 4);
        QCOMPARE(failures.size(), status != 200);
        QFile saved(path);
        QCOMPARE(saved.open(QFile::ReadOnly), status == 200 || !before.isEmpty());
        if (saved.isOpen())
            QCOMPARE(saved.readAll(), status == 200 ? "text" : before.toUtf8());
        QCOMPARE(
            room.portal.requests().back().path,
            "/files?name=%D0%BE%D1%82%D1%87%D1%91%D1%82%20%231&userId=guest1&resourceId=a%26b&scopeName=" +
                room.roomName);
    }

    void aFileGoesToItsOwnRoomOnly() {
        Room room;
        Client client(room);
        client.arrive();
        room.portal.hold();
        PVAPI::uploadResource(fileOf("first"));
        PVAPI::uploadResource(fileOf("second"));
        QTRY_COMPARE(room.portal.requests().size(), 1u);
        client.participant.leave();
        client.participant.enter();
        client.arrive();
        PVAPI::uploadResource(fileOf("third"));
        QTRY_COMPARE(room.portal.requests().size(), 2u);
        room.portal.release();
        QTRY_COMPARE(client.all(), "third");
    }

    // The connection is lost before a file is shared. Another change in the next meeting doesn't share it.
    void aLostChangeStaysLost() {
        Room room;
        room.resources.add({.id = "a", .name = "A"});
        Client client(room);
        client.arrive();
        room.hold("resources.updateResource");
        PVAPI::setResourceShared("a", true);
        QVERIFY(room.waitFor("resources.updateResource"));
        client.participant.leave();
        QTRY_VERIFY(room.clients().empty());
        room.release("resources.updateResource");
        client.participant.enter();
        client.arrive();
        PVAPI::renameResource("a", "B");
        QTRY_COMPARE(client.all(), "B");
        QCOMPARE(client.shared(), "");
    }

private:
    UploadPointer fileOf(const QString &name) const {
        QFile file(m_directory.filePath(name));
        if (!file.open(QFile::WriteOnly) || file.write("text") != 4)
            qFatal("no file to send");
        return std::make_shared<UploadingResourceVO>(std::make_shared<FileReference>(file.fileName()));
    }

    QTemporaryDir m_directory;
};

PALVANT_SUITE(ResourcesTest)
#include "ResourcesTest.moc"
