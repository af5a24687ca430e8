#include "MeasuredApplication.h"
#include "Setting.h"
#include "core/Const.h"
#include "desktop/Main.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "mobile/Main.h"
#include "modules/Modules.h"
#include "room/Room.h"
#include "support/User.h"

#include <QAbstractScrollArea>
#include <QClipboard>
#include <QPlainTextEdit>
#include <QScrollBar>

#include <cstdio>

// Somebody sends a very long text. Measures how long this holds up the program of another participant: when
// the text comes, while the window changes its size, and while the lists scroll.
//
//     LongTextBenchmark desktop|phone [characters] [one of the places below]

using namespace palvant;

namespace {

void wait(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

} // namespace

int main(int argc, char **argv) {
    benchmark::Setting<benchmark::MeasuredApplication> setting(argc, argv);
    benchmark::MeasuredApplication &program = setting.application;
    const QStringList arguments = program.arguments();
    const bool isPhone = arguments.value(1) == "phone";
    const int size = arguments.value(2, "300000").toInt();
    const QString only = arguments.value(3);
    setting.setClient(isPhone ? PlayerType::MOBILE : PlayerType::WEB);

    const QString word = QString("iVBORw0KGgoAAAANSUhEUgAA").repeated(size / 24 + 1).left(size);
    const QString prose = QString("Good to see you all again today. ").repeated(size / 33 + 1).left(size);

    room::Room room;
    const Modules modules;
    Cookies::i().setCookies(Const::ROOM_COOKIES, "autoShowWizards", false);
    room.personalData.role = room::Permissions::HOST;
    room.usersList.add({.id = "anna", .name = "Anna"});
    room.controlPanel.add({.name = "pollWindow", .uid = "w5", .x = 60, .y = 10});
    std::unique_ptr<shell::Shell> shell;
    if (isPhone)
        shell = std::make_unique<mobile::Main>();
    else
        shell = std::make_unique<desktop::Main>();
    QWidget &window = shell->window();
    const QSize usual = isPhone ? QSize(640, 360) : QSize(1280, 800);
    window.resize(usual);
    window.show();
    shell->invoke({room.link()});
    wait(4000);

    const auto person = [&](const QString &text) {
        return room::Person{.id = "carl", .name = text, .role = "2"};
    };
    using Act = std::function<void(const QString &)>;
    const std::vector<std::pair<const char *, Act>> places{
        {"nothing", [](const QString &) {}},
        {"message", [&](const QString &text) { room.chat.say("anna", text); }},
        {"ten messages",
         [&](const QString &text) {
             for (int i = 0; i < 10; ++i)
                 room.chat.say("anna", text);
         }},
        {"a hundred",
         [&](const QString &text) {
             for (int i = 0; i < 100; ++i)
                 room.chat.say("anna", text);
         }},
        {"emoticons",
         [&](const QString &text) { room.chat.say("anna", QString(":)").repeated(text.size() / 2)); }},
        {"private message", [&](const QString &text) { room.chat.whisper("anna", text, "guest1"); }},
        {"chat's name",
         [&](const QString &text) {
             room.chat.open(
                 {.type = room::Conversation::USER, .id = "team", .name = text, .viewRoles = {"2"}});
         }},
        {"name", [&](const QString &text) { room.usersList.add(person(text)); }},
        {"name on air",
         [&](const QString &text) {
             room::Person on = person(text);
             on.audio = on.video = "on";
             room.usersList.add(on);
         }},
        {"name of a writer",
         [&](const QString &text) {
             room.usersList.add(person(text));
             room.chat.say("carl", "Hello");
             room.chat.whisper("carl", "Hello", "guest1");
         }},
        {"poll",
         [&](const QString &text) {
             room.polls.add({.id = "p",
                             .name = text,
                             .open = true,
                             .freeAnswer = true,
                             .variants = {{"1", text}, {"2", "b"}},
                             .showResults = true,
                             .started = true});
             room.polls.answer(
                 {.pollId = "p", .userId = "anna", .userName = "Anna", .values = {{text, true}}});
         }},
        {"file",
         [&](const QString &text) {
             room.resources.add({.id = "r",
                                 .isShared = true,
                                 .name = text,
                                 .path = "a",
                                 .originalPath = "a",
                                 .size = 1,
                                 .type = "document",
                                 .userId = "anna",
                                 .userName = "Anna",
                                 .fileName = text});
         }},
        {"tab",
         [&](const QString &text) {
             room.share.add({.type = room::Area::WHITEBOARD, .id = "b", .name = text});
             room.share.select("b");
         }},
        {"text on a board",
         [&](const QString &text) {
             room.share.add({.type = room::Area::WHITEBOARD, .id = "b", .name = "Board"});
             room.share.select("b");
             room.share.draw("b-layer", room::Shape::drawn("text", "t", {10, 10}, {}, 0xC9792F, text));
         }},
        {"banner",
         [&](const QString &text) {
             room.share.add({.type = room::Area::BANNER, .id = "b", .name = "Banner", .text = text});
             room.share.select("b");
         }},
        {"box",
         [&](const QString &text) {
             AlertEX::show({.message = text.toHtmlEscaped(), .title = text, .okLabel = text});
         }},
        {"own paste",
         [&](const QString &text) {
             for (auto *input : window.findChildren<QPlainTextEdit *>()) {
                 QGuiApplication::clipboard()->setText(text);
                 input->paste();
             }
         }},
    };
    std::printf("%-18s%-8s%12s%12s%12s ms at a time, %d characters\n", "", "", "comes", "resized", "scrolled",
                size);
    for (const auto &[place, act] : places) {
        if (!only.isEmpty() && only != place)
            continue;
        if (isPhone) // it shows one page at a time
            test::User(window).press(QString(place).contains("name") ? "Participants" : "Chat");
        for (const bool isWord : {true, false}) {
            program.takeLongest();
            const double before = benchmark::busy();
            act(isWord ? word : prose);
            const double acted = benchmark::busy() - before;
            wait(700);
            const double comes = std::max(program.takeLongest(), acted);
            for (const int narrower : {30, 60, 0}) {
                window.resize(usual - QSize(narrower, 0));
                wait(50);
            }
            const double resized = program.takeLongest();
            for (auto *list : window.findChildren<QAbstractScrollArea *>()) {
                QScrollBar *bar = list->verticalScrollBar();
                if (!list->isVisible() || bar->maximum() == 0)
                    continue;
                for (int i = 0; i <= 10; ++i) {
                    bar->setValue(bar->maximum() * i / 10);
                    list->viewport()->repaint();
                }
                wait(0);
            }
            const double scrolled = program.takeLongest();
            std::printf("%-18s%-8s%12.1f%12.1f%12.1f\n", place, isWord ? "word" : "prose", comes, resized,
                        scrolled);
            std::fflush(stdout);
        }
        if (only.isEmpty())
            for (PopUp *box : window.findChildren<PopUp *>())
                box->close();
    }
}
