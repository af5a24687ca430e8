#include "Measure.h"
#include "Setting.h"
#include "modules/Modules.h"

#include "core/connection/NetConnectionManager.h"
#include "mobile/chat/ChatView.h"

#include <cstdio>
#include <ctime>
#include <thread>

// The server sends a thousand chat messages a second, for ten seconds. Measures how long the event thread is
// busy at a time, and how much memory a message takes.

using namespace palvant;
using namespace palvant::chat;
using benchmark::held;

namespace {

constexpr int perSecond = 1000;
constexpr int seconds = 10;

QVariantList nextMessage() {
    static const QStringList texts{
        "Good to see you all.",
        "The plan is at http://example.org/plan?page=2, please have a look at page 2 :)",
        "Спасибо, посмотрю. А где прошлогодний?",
        "I would move the second part to the afternoon: then those who travel can join us, and nobody has to "
        "get "
        "up at five in the morning ;)",
    };
    static int count = 0;
    const QString number = QString::number(++count);
    return {1,         number,     false,           "public",     number + ' ' + texts[count % texts.size()],
            "5000268", "16777215", "1700000000000", "u" + number, "Анна Петрова"};
}

void say() {
    NetConnectionManager::getInstance().clientCall("chat", "addMessages", {QVariant(nextMessage())});
}

// Waits until all messages are on the screen.
void settle() {
    QEventLoop loop;
    QTimer::singleShot(200, &loop, &QEventLoop::quit);
    loop.exec();
}

void run(const char *what) {
    // Simulates a finger that touches the screen again and again, to see how long the program takes to
    // notice.
    qint64 longest = 0;
    std::jthread finger([&longest](const std::stop_token &stop) {
        while (!stop.stop_requested()) {
            QElapsedTimer touched;
            touched.start();
            QMetaObject::invokeMethod(
                qApp, [&longest, touched] { longest = std::max(longest, touched.nsecsElapsed()); },
                Qt::QueuedConnection);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    });
    QElapsedTimer clock;
    clock.start();
    const std::clock_t before = std::clock();
    int said = 0;
    QTimer server;
    QObject::connect(&server, &QTimer::timeout, [&] {
        for (; said < clock.elapsed() * perSecond / 1000; ++said)
            say();
        if (clock.elapsed() >= seconds * 1000)
            qApp->quit();
    });
    server.start(1);
    qApp->exec();
    std::printf("%s: %d messages a second take %.0f %% of the time, and at most %.1f ms at once\n", what,
                said / seconds, 100. * double(std::clock() - before) / CLOCKS_PER_SEC / seconds,
                double(longest) / 1e6);
    finger.request_stop();
    finger.join();
    QCoreApplication::processEvents();
}

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::MOBILE);
    const Modules modules;
    ChatModel &model = *modules.chat.model();
    NetConnectionManager::getInstance().registerCallback("chat", modules.chat.controller()->callbacks());
    const ChatPointer chat = Chat::getSybclassByType(ChatTypes::PUBLIC);
    chat->id = "public";
    model.addChats({chat});
    model.initialized = true;

    const double before = held();
    for (int i = 0; i < Chat::MAX_VISIBLE_MESSAGES; ++i)
        say();
    const double read = held();
    mobile::ChatView view;
    view.resize(640, 270); // the room between the bars of a phone
    view.show();
    chat->clearMessages();
    settle();
    const double empty = held();
    for (int i = 0; i < Chat::MAX_VISIBLE_MESSAGES; ++i)
        say();
    settle();
    const double shown = held();
    std::printf("a message holds %.1f kB, and %.1f kB when its row is laid out\n",
                (read - before) / 1000 / Chat::MAX_VISIBLE_MESSAGES,
                (shown - empty) / 1000 / Chat::MAX_VISIBLE_MESSAGES);
    run("in sight");
    view.hide();
    run("behind another tab");
}
