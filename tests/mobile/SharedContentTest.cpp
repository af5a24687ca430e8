#include "Program.h"
#include "SharePhone.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/ShareWindowVO.h"
#include "modules/share/model/WhiteBoardShareArea.h"
#include "room/Room.h"
#include "support/Documents.h"
#include "support/Suite.h"

#include <QProcess>

#include <iostream>

using namespace palvant;
using room::Room;

namespace {

// What fills the middle of a screen: a page of its own colour, a whiteboard, or a notice.
const QString first = "#ff0000", second = "#00ff00", third = "#0000ff", poster = "#ffff00", board = "#ffffff";
const QString hidden = "The host has hidden this for now", nothing = "What the host shows will appear here";

QString seen(test::Program &program) {
    for (const QString &notice : {hidden, nothing}) {
        if (program.user.sees(notice))
            return notice;
    }
    const QImage screen = program.window().grab().toImage();
    return screen.pixelColor(screen.width() * 2 / 3, screen.height() / 2).name();
}

void hide(bool isHidden) {
    PVAPI::shareChangeAreaParameterOnServer(ModelsFacade::getShareWindowsList().first()->selectedAreaId,
                                            "hidden", isHidden);
}

void becomeWhiteboard() {
    const share::WindowPointer window = ModelsFacade::getShareWindowsList().first();
    share::WhiteBoardShareArea area;
    area.id = window->selectedAreaId();
    PVAPI::shareAreaTypeChoose(area, share::ShareAreaTypes::WHITEBOARD, window->id);
}

// A phone in a process of its own. It does what each line of its input says, and writes what it shows.
int takePart(const QStringList &arguments) {
    if (arguments.size() < 2)
        return 0; // all suites of this program are being run
    test::Program program;
    program.start(arguments.at(1));
    test::User &user = program.user;
    const std::map<QString, std::function<void(const QString &)>> deeds{
        {"open", [&](const QString &name) { test::manage(user, "Open a file or a link", name); }},
        {"select", [&](const QString &name) { test::manage(user, "Switch to...", name); }},
        {"swipe", [&](const QString &) { test::swipe(program.window()); }},
        {"choose", [&](const QString &page) { test::goToPage(user, "Page 2 of 3", page.toInt()); }},
        {"hide", [](const QString &) { hide(true); }},
        {"show", [](const QString &) { hide(false); }},
        {"draw", [](const QString &) { becomeWhiteboard(); }},
        {"close",
         [](const QString &) {
             PVAPI::shareRemoveShareWindowOnServer(ModelsFacade::getShareWindowsList().first()->id);
         }},
        {"look", [&](const QString &) { std::cout << qPrintable(seen(program)) << std::endl; }},
    };
    QEventLoop loop;
    QSocketNotifier input(0, QSocketNotifier::Read);
    QObject::connect(&input, &QSocketNotifier::activated, [&] {
        std::string line;
        if (!std::getline(std::cin, line))
            return loop.quit();
        test::type(&program.window(), Qt::Key_Shift); // brings the controls back
        const QString deed = QString::fromStdString(line);
        deeds.at(deed.section(' ', 0, 0))(deed.section(' ', 1));
    });
    loop.exec();
    return 0;
}

const bool isRegistered = (test::suites()["PhoneInTheRoom"] = takePart, true);

class Phone final : public QProcess {
public:
    explicit Phone(const QString &link) {
        setProcessChannelMode(ForwardedErrorChannel);
        start(QCoreApplication::applicationFilePath(), {"PhoneInTheRoom", link});
    }
    ~Phone() override {
        closeWriteChannel();
        waitForFinished();
    }

    void tell(const char *deed) { write(QByteArray(deed) + '\n'); }
    QString look() {
        tell("look");
        return test::waitFor([this] { return canReadLine(); }) ? readLine().trimmed() : QString();
    }
};

} // namespace

class SharedContentTest final : public QObject {
    Q_OBJECT

private slots:
    // Nothing changes before the server has answered, except a participant's own selection.
    void threeLookAtTheSame() {
        QVERIFY(isRegistered);
        Room room;
        for (const auto &[name, pages] : {std::pair<QString, QList<QColor>>{"Plan", {first, second, third}},
                                          {"Poster", {poster, poster}}}) {
            room.portal.files["/files/" + name] = {.body = test::pdf(pages), .type = "application/pdf"};
            room.resources.add({.id = name,
                                .convertStatus = "converted",
                                .isShared = true,
                                .name = name,
                                .path = "files/" + name,
                                .type = "document"});
        }
        enum { Host, Speaker, Listener };
        std::vector<std::unique_ptr<Phone>> phones;
        for (const bool mayShare : {true, true, false}) {
            phones.push_back(std::make_unique<Phone>(room.link()));
            QTRY_COMPARE(phones.back()->look(), nothing);
            room.permissions.grant(room.clients().back()->userId, "shareContentSharing", mayShare);
        }
        const auto all = [&] {
            QStringList views;
            for (const auto &phone : phones)
                views << phone->look();
            return views;
        };
        const auto everybody = [](const QString &view) { return QStringList{view, view, view}; };

        const struct {
            int who;
            const char *deed;
            const char *command;
            QStringList views; // what each phone shows then
        } steps[] = {
            {Host, "open Plan", "createNewArea", everybody(first)},
            {Host, "swipe", "setCurrentPage", everybody(second)},
            {Speaker, "choose 3", "setCurrentPage", everybody(third)},
            {Speaker, "open Poster", "createNewArea", everybody(poster)},
            {Host, "select Plan", "setActiveArea", everybody(third)},
            {Host, "hide", "setAreaHidden", {third, third, hidden}},
            {Host, "show", "setAreaHidden", everybody(third)},
            {Speaker, "draw", "createNewArea", everybody(board)},
            {Host, "close", "removeShareWindow", everybody(nothing)},
        };
        QStringList before = everybody(nothing);
        for (const auto &[who, deed, command, views] : steps) {
            const QString name = QString("share.") + command;
            room.hold(name);
            phones[std::size_t(who)]->tell(deed);
            QVERIFY2(room.waitFor(name), deed);
            if (name.endsWith("setActiveArea"))
                before[who] = views[who];
            QTRY_COMPARE(all(), before); // a selected page may not be painted yet
            room.release(name);
            QTRY_COMPARE(all(), views);
            before = views;
        }
        QCOMPARE(room.complaints(), QStringList());
    }
};

PALVANT_SUITE(SharedContentTest)
#include "SharedContentTest.moc"
