/*
 * Plays the server's part: it hands calls of the "share" module to the connection manager and
 * measures what the client does with them. The callbacks must be registered and the window "s1"
 * added first, as both areas name that window. Drawings are timed call by call. For the desktop,
 * the time until the first picture is taken from a clock, and the steady stream of parts after it
 * is measured in processor time.
 */
#include "Measure.h"
#include "Setting.h"
#include "modules/Modules.h"

#include "core/connection/NetConnectionManager.h"
#include "modules/share/views/DesktopImage.h"
#include "room/modules/ShareRecords.h"

#include <ctime>

// Measures how long the client takes for the server's calls about drawings and shared desktops.

using namespace palvant;
using benchmark::measure;
using room::Area;

namespace {

void call(const QString &command, const QVariantList &arguments) {
    NetConnectionManager::getInstance().clientCall("share", command, arguments);
}

// The two remainders repeat together only after 3,500 shapes, so the shapes are spread out, while
// each has an id of its own.
std::vector<room::Shape> strokes(int count) {
    std::vector<room::Shape> shapes;
    for (int i = 0; i < count; ++i)
        shapes.push_back(room::Shape::drawn("pen", QString("shape %1").arg(i),
                                            {double(i % 700), double(i % 500)},
                                            std::vector<room::Point>(15, {3, 4})));
    return shapes;
}

// The shade is the red part, so pictures of the same size differ by it. Blue goes from 0 to 252 in
// steps of 4: x = 5 and y = 3 give 6 * 4 = 24.
QByteArray png(const QSize &size, int shade) {
    QImage image(size, QImage::Format_RGB32);
    for (int y = 0; y < size.height(); ++y) {
        for (int x = 0; x < size.width(); ++x)
            image.setPixel(x, y, qRgb(shade, x % 256, (x ^ y) % 64 * 4));
    }
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

// Any other call of quit() would end this loop early as well.
void runLoop(int milliseconds) {
    QTimer::singleShot(milliseconds, qApp, &QCoreApplication::quit);
    QCoreApplication::exec();
}

void drawings() {
    const std::vector<room::Shape> shapes = strokes(10'000);
    const Area full{.type = Area::WHITEBOARD,
                    .id = "full",
                    .windowId = "s1",
                    .blocks = {room::Block::page(0, "full layer", shapes)}};
    const QVariant areas = room::values(std::vector{full});
    const QVariant shape = room::values(shapes.front());
    // The second call changes a shape in the layer that the first one brings, so the area must be
    // there before it.
    const std::vector<double> best =
        measure({{"", [&] { call("addAreas", {areas}); }}, {"", [&] {
                                                                call("changeShape", {"full layer", shape});
                                                            }}});
    std::printf("an area of 10,000 shapes is there after %.1f ms\n", best[0] / 1000);
    std::printf("one of them changes within %.1f us\n", best[1]);
}

// A screen on which thirty places change fifteen times a second.
void desktop(const share::ShareModel &model) {
    constexpr QSize screen{1920, 1080};
    constexpr int tile = 64, tiles = 30, rate = 15, seconds = 5;
    call("addAreas", {room::values(std::vector<Area>{
                         {.type = Area::DESKTOP, .id = "desktop", .windowId = "s1", .userId = "anna"}})});
    const auto area = model.getShareAreaById<share::DesktopShareArea>("desktop");
    share::DesktopImage view(area);
    view.resize(1280, 720);
    view.show();
    QByteArray whole;
    QDataStream out(&whole, QDataStream::WriteOnly);
    out << -1 << screen.width() << screen.height();
    // Appended directly, because the stream would write the length of the array in front of the
    // picture. The parts below do go through the stream, each with its length.
    whole += png(screen, 0);
    QElapsedTimer clock;
    clock.start();
    QObject::connect(&area->picture, &media::TiledPicture::changed, qApp, &QCoreApplication::quit);
    call("setDesktopImageData", {"anna", whole});
    QCoreApplication::exec();
    // Otherwise the next change of the picture would quit the loop in which the parts are
    // measured.
    area->picture.disconnect(qApp);
    std::printf("a desktop of 1920 x 1080 shows after %lld ms\n", clock.elapsed());

    // Two shades take turns, so each frame differs from the one before.
    const QByteArray files[]{png({tile, tile}, 80), png({tile, tile}, 160)};
    int frames = 0;
    QTimer server;
    QObject::connect(&server, &QTimer::timeout, [&] {
        QByteArray frame;
        QDataStream parts(&frame, QDataStream::WriteOnly);
        parts << 0;
        // Thirty tiles of 64 pixels fill one row of 1920. The row moves down with each frame and
        // starts again after sixteen, at most at 960, so the tiles stay within the height of 1080.
        for (int i = 0; i < tiles; ++i)
            parts << i * tile << frames % 16 * tile << files[frames % 2];
        call("setDesktopImageData", {"anna", frame});
        ++frames;
    });
    server.start(1000 / rate);
    // This counts the time of all threads in the process, including the making of the frames here.
    // Half a second of it within the five seconds would be 10 %.
    const std::clock_t before = std::clock();
    runLoop(seconds * 1000);
    std::printf("%d parts of it, %d times a second, take %.1f %% of one core\n", tiles, frames / seconds,
                100. * double(std::clock() - before) / CLOCKS_PER_SEC / seconds);
}

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::MOBILE);
    const Modules modules;
    NetConnectionManager::getInstance().registerCallback("share", modules.share.controller()->callbacks());
    call("addShareWindows", {room::values(std::vector{room::ShareWindow{.id = "s1"}})});
    drawings();
    desktop(*modules.share.model());
}
