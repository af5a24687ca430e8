#include "Measure.h"

#include "core/connection/NetConnectionManager.h"
#include "lib/log/LogUtil.h"

// Measures how many calls of the server the client handles in a second. Each call brings a record of ten
// values.

using namespace palvant;

namespace {

class Message final : public PlainRecord<Message> {
public:
    Field<QString> id{this, "id"};
    Field<QString> chat{this, "chat"};
    Field<QString> sender{this, "sender"};
    Field<QString> name{this, "name"};
    Field<QString> text{this, "text"};
    Field<double> time{this, "time"};
    Field<int> color{this, "color"};
    Field<int> size{this, "size"};
    Field<bool> isBold{this, "isBold"};
    Field<bool> isHidden{this, "isHidden"};
    auto fields() { return std::tie(id, chat, sender, name, text, time, color, size, isBold, isHidden); }
};

class Controller final : public QObject {
public:
    CallbackTable callbacks;

    Controller() { callbacks.add("updateMessage", this, &Controller::updateMessage); }

private:
    void updateMessage(const QVariantList &record) {
        ParamsReader in(record);
        in.readObject<Message>();
    }
};

class Log final : public LogTarget {
    void write(const LogLine &) override {}
};

void measure(const char *when) {
    constexpr int calls = 1000;
    const Controller controller;
    NetConnectionManager channel;
    channel.registerCallback("chat", controller.callbacks);
    const QVariantList record{"17",   "public", "100017", "Анна Петрова", "Добрый день!",
                              1.7e12, 255,      12,       true,           false};
    const QVariantList arguments{QVariant(record)};
    const auto run = [&] {
        for (int i = 0; i < calls; ++i)
            channel.clientCall("chat", "updateMessage", arguments);
    };
    const double taken = benchmark::measure({{when, run}}).front();
    std::printf("%.0f server callbacks a second %s\n", calls / taken * 1e6, when);
}

} // namespace

int main() {
    measure("while nobody reads the log");
    const Log log;
    measure("with a log line for each");
}
