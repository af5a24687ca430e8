#include "Measure.h"
#include "Setting.h"
#include "lib/whiteboard/WhiteBoardView.h"

using namespace palvant;
using namespace palvant::whiteboard;

namespace {

using Clock = std::chrono::steady_clock;

double millisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Drawings like those of real participants: mostly strokes, of about 15 points each.
std::vector<ShapePointer> drawings(int count) {
    QRandomGenerator random(1);
    const char *const types[] = {"pen", "pen", "pen", "marker", "line", "rectangle", "ellipse", "text"};
    std::vector<ShapePointer> shapes;
    for (int i = 0; i < count; ++i) {
        ToolModel tool(types[i % 8]);
        tool.width = 4;
        tool.text = "Some words";
        const auto shape =
            std::make_shared<ShapeModel>(tool, QPointF(random.bounded(740), random.bounded(540)));
        QPointF at;
        for (int j = 0; j < (i % 8 < 4 ? 15 : 2);
             ++j, at += QPointF(random.bounded(12) - 2, random.bounded(12) - 5))
            shape->pointsList += at;
        if (i % 8 >= 4)
            shape->pointsList[1] = QPointF(20 + random.bounded(60), 10 + random.bounded(40));
        shapes.push_back(shape);
    }
    return shapes;
}

struct Board : WhiteBoardView {
    Board() {
        resize(1280, 720);
        show();
        QCoreApplication::processEvents();
    }
    ObservableList<ShapeModel> &shapes() { return board.activeLayer()->shapesList; }
    void moveTo(QPointF place, QEvent::Type type = QEvent::MouseMove) {
        QMouseEvent event(type, place, mapToGlobal(place), Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(this, &event);
    }
};

// Does the step again and again. Returns the longest time for which the event thread was busy.
double longestPause(const std::function<void(int)> &step, int steps) {
    double longest = 0;
    for (int i = 0; i < steps; ++i) {
        const auto start = Clock::now();
        step(i);
        QCoreApplication::processEvents();
        longest = std::max(longest, millisecondsSince(start));
    }
    return longest;
}

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::MOBILE);

    const double before = benchmark::held();
    const auto shapes = drawings(10000);
    std::printf("%-48s %.0f bytes\n", "memory for each shape", (benchmark::held() - before) / 10000);

    for (const int count : {5000, 10000}) {
        double least = 1e9;
        for (int turn = 0; turn < 5; ++turn) {
            Board view;
            const auto start = Clock::now();
            view.shapes().append({shapes.begin(), shapes.begin() + count});
            view.finish();
            view.repaint();
            least = std::min(least, millisecondsSince(start));
        }
        std::printf("%5d shapes arrive and are painted%15s %.1f ms\n", count, "", least);
    }

    Board full;
    full.shapes().append(shapes);
    full.finish();
    full.board.setActiveTool("pen");
    QPointF at(300, 300);
    full.moveTo(at, QEvent::MouseButtonPress);
    double point = 1e9, worst = 0;
    for (int i = 0; i < 1000; ++i) {
        at += QPointF(3 * std::cos(i / 30.0), 3 * std::sin(i / 30.0));
        const auto start = Clock::now();
        full.moveTo(at);
        full.repaint(QRectF(at - QPointF(12, 12), QSizeF(24, 24)).toAlignedRect());
        point = std::min(point, millisecondsSince(start));
        worst = std::max(worst, millisecondsSince(start));
    }
    std::printf("%-48s %.2f ms, at worst %.2f\n", "one more point of a stroke on a full board", point, worst);

    std::size_t next = 0;
    const auto more = drawings(2000);
    std::printf("%-48s %.1f ms\n", "longest pause, 1,000 shapes a second arriving",
                longestPause(
                    [&](int i) {
                        // Sixteen shapes arrive before each picture.
                        for (int j = 0; j < 16 && next < more.size(); ++j)
                            full.shapes().append(more[next++]);
                        full.moveTo(at + QPointF(i, i % 7));
                    },
                    120));
    full.moveTo(at, QEvent::MouseButtonRelease);
    full.board.resetTools();
    full.finish();

    std::printf("%-48s %.1f ms\n", "longest picture while the board is moved",
                longestPause(
                    [&](int i) {
                        full.place({-i * 5.0, -i * 3.0, 1600, 1200});
                    },
                    60));
    std::printf("%-48s %.1f ms\n", "longest picture while the board is zoomed",
                longestPause(
                    [&](int i) {
                        full.place({0, 0, 1200 + i * 20.0, 900 + i * 15.0});
                    },
                    60));
    const auto start = Clock::now();
    full.finish();
    std::printf("%-48s %.1f ms\n", "until it is sharp again", millisecondsSince(start));
}
