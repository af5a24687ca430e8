#include "mobile/ChatReader.h"
#include "modules/chat/ChatFacade.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QProcess>
#include <QSocketNotifier>

#include <iostream>

using namespace palvant;
using room::Room;

namespace {

// The environment variable that gives a client's process the start parameters of its room.
constexpr const char *ROOM = "PALVANT_ROOM";

void hide(const QString &text, bool hidden) {
    const auto message = PVAPI::chatGetAllChats().first()->messages.find(
        [&](const chat::MessageVO &one) { return one.message == text; });
    const auto copy = message->clone();
    copy->hidden = hidden;
    PVAPI::updateMessage(*copy);
}

// Runs a client in a process of its own. It carries out each line of its input, and prints the messages that
// it shows.
void takePart() {
    const auto parameters = QJsonDocument::fromJson(qgetenv(ROOM)).object();
    Room other; // passes on the parameters of the parent process's room
    for (const QString &name : parameters.keys())
        other.portal.parameters[name] = parameters[name].toString();
    test::ChatReader reader(other);
    const std::map<QString, std::function<void(const QString &)>> deeds{
        {"say", [&](const QString &text) { reader.say(text); }},
        {"choose", [&](const QString &name) { reader.choose(name); }},
        {"hide", [](const QString &text) { hide(text, true); }},
        {"show", [](const QString &text) { hide(text, false); }},
        {"moderate", [](const QString &when) { PVAPI::setChatModeration(when); }},
    };
    QTimer printer;
    QObject::connect(&printer, &QTimer::timeout, [&, last = QString("?")]() mutable {
        const QString now = reader.messages().join(' ');
        if (std::exchange(last, now) != now)
            std::cout << "reads:" << qPrintable(now) << std::endl;
    });
    printer.start(10);
    QEventLoop loop;
    QSocketNotifier input(0, QSocketNotifier::Read);
    QObject::connect(&input, &QSocketNotifier::activated, [&] {
        std::string line;
        if (!std::getline(std::cin, line))
            return loop.quit();
        const QString deed = QString::fromStdString(line);
        deeds.at(deed.section(' ', 0, 0))(deed.section(' ', 1));
    });
    loop.exec();
}

class Client final : public QProcess {
public:
    explicit Client(const Room &room) {
        QJsonObject parameters;
        for (const auto &[name, value] : room.portal.parameters.asKeyValueRange())
            parameters[name] = value;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert(ROOM, QJsonDocument(parameters).toJson(QJsonDocument::Compact));
        setProcessEnvironment(environment);
        setProcessChannelMode(ForwardedErrorChannel);
        connect(this, &QProcess::readyRead, this, [this] {
            while (canReadLine()) {
                const QString line = readLine().trimmed();
                if (line.startsWith("reads:"))
                    reads = line.section(':', 1);
            }
        });
        start(QCoreApplication::applicationFilePath(), {"ConversationTest"});
    }

    QString reads = "nothing yet";
};

} // namespace

class ConversationTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }

    void threeTalk() {
        if (qEnvironmentVariableIsSet(ROOM))
            return takePart();
        Room room;
        std::vector<std::unique_ptr<Client>> clients;
        for (const char *rights : {"chatModerationPerm", "", ""}) {
            clients.push_back(std::make_unique<Client>(room));
            QTRY_COMPARE(clients.back()->reads, "");
            if (*rights)
                room.permissions.grant("guest1", rights);
        }
        enum { Moderator, Author, Listener };
        const struct {
            int who;
            const char *deed;
            QStringList reads; // the messages that each client shows after the deed
        } steps[] = {
            {Author, "say one", {"one", "one", "one"}},
            {Moderator, "hide one", {"one", "one", ""}},
            {Moderator, "show one", {"one", "one", "one"}},
            {Moderator, "moderate preModeration", {"one", "one", "one"}},
            {Author, "say two", {"one two", "one two", "one"}},
            {Moderator, "show two", {"one two", "one two", "one two"}},
            {Author, "choose Guest 3", {"one two", "", "one two"}},
            {Author, "say psst", {"one two", "psst", "one two"}},
            {Listener, "choose Guest 2", {"one two", "psst", "psst"}},
            {Listener, "say yes", {"one two", "psst yes", "psst yes"}},
            {Moderator, "say three", {"one two three", "psst yes", "psst yes"}},
            {Listener, "choose General", {"one two three", "psst yes", "one two three"}},
        };
        for (const auto &[who, deed, reads] : steps) {
            clients[std::size_t(who)]->write(QByteArray(deed) + '\n');
            if (QByteArray(deed).startsWith("moderate"))
                QVERIFY(room.waitFor("chat.setModeration"));
            const auto all = [&] {
                QStringList texts;
                for (const auto &client : clients)
                    texts << client->reads;
                return texts;
            };
            QTRY_COMPARE(all(), reads);
        }
        for (const auto &client : clients) {
            client->closeWriteChannel();
            QTRY_COMPARE(client->state(), QProcess::NotRunning);
            QCOMPARE(client->exitCode(), 0);
        }
        QCOMPARE(room.complaints(), QStringList());
    }
};

PALVANT_SUITE(ConversationTest)
#include "ConversationTest.moc"
