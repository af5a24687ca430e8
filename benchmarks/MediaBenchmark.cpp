#include "LiveFilm.h"
#include "Setting.h"
#include "platform/media/Av.h"
#include "platform/media/Player.h"
#include "platform/media/VideoDisplay.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Stream.h"

// Shows six broadcasters at once, in views of 320 by 240. Compares the processor time with that of ffmpeg,
// which decodes the same streams, but doesn't show them.

using namespace palvant;
using benchmark::wait;

namespace {

constexpr int kSlots = 6;

class Display final : public media::VideoDisplay {
public:
    using VideoDisplay::VideoDisplay;
    std::vector<double> *ages = nullptr;

private:
    void paintEvent(QPaintEvent *event) override {
        VideoDisplay::paintEvent(event);
        if (ages && !frame().isNull())
            ages->push_back(media::steadyTime() - frame().data()->pts);
    }
};

struct Slot {
    rtmp::Stream stream;
    media::Player player{&stream};
    Display display;

    Slot(rtmp::Connection *connection, QWidget *window, int number, const QString &name)
        : stream(connection), display(window) {
        display.setGeometry(number % 3 * 320, number / 3 * 240, 320, 240);
        display.show();
        display.attach(&player);
        stream.play(name);
    }
};

double megabytes() {
    QFile file("/proc/self/statm");
    return file.open(QFile::ReadOnly) ? file.readAll().split(' ')[1].toDouble() * getpagesize() / (1 << 20)
                                      : 0;
}

} // namespace

int main(int argc, char **argv) {
    if (argc > 1)
        return benchmark::serveFilm(argc, argv);
    const benchmark::Setting setting(argc, argv);

    const benchmark::FilmServer server;
    rtmp::Connection connection;
    connection.open(server.url);

    QWidget window;
    window.resize(960, 480);
    window.show();
    std::vector<std::unique_ptr<Slot>> views;
    const auto add = [&](const QString &name) {
        views.push_back(std::make_unique<Slot>(&connection, &window, int(views.size()), name));
    };
    add("1");
    wait(3000);
    const double before = megabytes();
    while (views.size() < kSlots)
        add(QString::number(views.size() + 1));
    wait(3000);
    std::printf("each further slot: %.1f MB\n", (megabytes() - before) / (kSlots - 1));

    benchmark::compareWithFfmpeg(server.url, kSlots, views.front()->display.size());

    views.clear();
    std::vector<double> ages;
    for (int i = 0; i < kSlots; ++i) {
        add("silent" + QString::number(i));
        views.back()->display.ages = &ages;
    }
    wait(1000);
    ages.clear();
    wait(benchmark::period);
    std::sort(ages.begin(), ages.end());
    std::printf("from a sent picture to the painted one: %.1f ms, 95 %% within %.1f ms\n",
                ages[ages.size() / 2], ages[ages.size() * 95 / 100]);
    views.clear();
}
