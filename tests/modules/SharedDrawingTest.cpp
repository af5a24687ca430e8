#include "modules/ShareClient.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QJsonDocument>
#include <QProcess>

using namespace palvant;
using namespace palvant::share;
using room::Area;
using room::Block;
using room::Room;
using whiteboard::ShapePointer;

namespace {

constexpr int STEPS = 150;
constexpr quint32 ROUNDS = 100;
const QString BOARD = "5F0C9A31-7D2E-4B68-9C14-E3A7705B216D";

// Draws on a board, and changes and deletes what it has drawn, with pauses of any length.
class Drawer {
public:
    Drawer(const test::ShareClient &client, quint32 seed, bool addsLayers)
        : m_random(seed), m_addsLayers(addsLayers) {
        m_view.setShareArea(client.area<WhiteBoardShareArea>(BOARD));
    }

    void draw() {
        for (int step = 1; step <= STEPS; ++step) {
            QTest::qWait(m_random.bounded(10));
            if (m_addsLayers && step % 40 == 0)
                m_view.board.createNewLayer();
            const ShapePointer own = ownShape();
            const int what = m_random.bounded(4);
            if (!own || what < 2) {
                const auto shape = std::make_shared<whiteboard::ShapeModel>(
                    m_view.board.toolsList[std::size_t(m_random.bounded(6))], QPointF(step, what));
                shape->pointsList = {{0, 0}, {double(step), 20}};
                m_own.append(shape->id);
                m_view.board.addShape(shape, m_view.board.activeLayer());
            } else if (what == 2) {
                own->rotation += 15;
                m_view.board.changeShape(own);
            } else {
                m_view.board.setActiveShape(own);
                m_view.board.deleteActiveShape();
            }
        }
    }

    // Everything on the board, in its order.
    QByteArray all() const {
        QStringList lines;
        for (const whiteboard::LayerPointer &layer : m_view.board.activeBlock()->layersList) {
            lines << layer->id + (layer == m_view.board.activeLayer() ? "*" : "");
            for (const ShapePointer &shape : layer->shapesList)
                lines << Utils::objectProperties(toArgument(*shape));
        }
        return lines.join('|').toUtf8();
    }

private:
    // A shape on the active layer that this participant has drawn.
    ShapePointer ownShape() {
        const auto &shapes = m_view.board.activeLayer()->shapesList;
        return shapes.find([this](const whiteboard::ShapeModel &shape) { return m_own.contains(shape.id); });
    }

    WhiteBoardExtended m_view;
    QRandomGenerator m_random;
    const bool m_addsLayers;
    QStringList m_own;
};

// The other participant is a second process of this program, which gets the room's start parameters. It says
// when it has finished drawing and, when it is asked, what it sees.
int drawAsTheOther(const QStringList &arguments) {
    const QByteArray parameters = qgetenv("PALVANT_ROOM");
    if (parameters.isEmpty())
        return 0;
    test::installTexts();
    Room elsewhere;
    for (const auto &[name, value] :
         QJsonDocument::fromJson(parameters).toVariant().toMap().asKeyValueRange())
        elsewhere.portal.parameters[name] = value.toString();
    const test::ShareClient client(elsewhere);
    Drawer drawer(client, 2, false);
    drawer.draw();
    QTextStream out(stdout);
    out << "done" << Qt::endl;
    QSocketNotifier asked(0, QSocketNotifier::Read);
    QObject::connect(&asked, &QSocketNotifier::activated, qApp, &QCoreApplication::quit);
    QCoreApplication::exec();
    out << "all " << client.drawings("first") << '|' << drawer.all() << Qt::endl;
    return arguments.isEmpty();
}

const bool isRegistered = (test::suites()["TheOtherDrawer"] = drawAsTheOther, true);

// A participant whose changes take a while to reach the server, and others who draw on the same board. Each
// step is chosen at random.
class Crowd {
public:
    Crowd(Room &room, test::ShareClient &client, const QString &board, quint32 seed)
        : m_room(room), m_client(client), m_board(board), m_random(seed) {
        m_view.setShareArea(client.area<WhiteBoardShareArea>(board));
        room.delay(true);
    }

    void step() {
        switch (m_random.bounded(12)) {
        case 0:
            return m_client.hear();
        case 1:
        case 2:
            m_room.arrive();
            return;
        case 3:
            m_room.arrive(m_random.bounded(3) == 0);
            return;
        case 4:
            if (m_random.bounded(3) == 0) // the server sends the whole board
                m_room.call("share", "updateShareAreas",
                            {room::values(std::vector{*m_room.share.find(m_board)})});
            return;
        default:
            return m_random.bounded(2) ? change() : othersChange();
        }
    }

    // All that is still on its way arrives.
    void finish() {
        m_room.delay(false);
        m_client.settle();
    }

    // The shapes of each layer in their order, with the place of each. The active layer has a "*", unless the
    // server names one that somebody has removed.
    QStringList seen() const {
        const bool isKnown = std::ranges::count(page().layers, page().activeLayerId, &room::Layer::id);
        QStringList lines;
        for (const whiteboard::LayerPointer &layer : m_view.board.activeBlock()->layersList) {
            lines << layer->id + (isKnown && layer == m_view.board.activeLayer() ? "*" : "");
            for (const ShapePointer &shape : layer->shapesList)
                lines << QString("%1 at %2").arg(shape->id).arg(shape->x);
        }
        return lines;
    }
    QStringList held() const {
        QStringList lines;
        for (const room::Layer &layer : page().layers) {
            lines << layer.id + (layer.id == page().activeLayerId ? "*" : "");
            for (const room::Shape &shape : layer.shapes)
                lines << QString("%1 at %2").arg(shape.id).arg(shape.x);
        }
        return lines;
    }

private:
    // What the participant does.
    void change() {
        whiteboard::WhiteBoard &board = m_view.board;
        const whiteboard::LayerPointer layer = board.activeLayer();
        if (!layer)
            return board.createNewLayer();
        const auto &layers = board.activeBlock()->layersList;
        const auto &shapes = layer->shapesList;
        const int what = m_random.bounded(20);
        const auto any = [&](const auto &list) { return list.at(m_random.bounded(int(list.size()))); };
        if (what == 0)
            return board.createNewLayer();
        if (what == 1)
            return board.removeLayer(any(layers), true);
        if (what == 2)
            return board.setActiveLayer(any(layers));
        if (what == 3)
            return board.clearLayer(layer, true);
        if (what < 12 || shapes.isEmpty())
            return board.addShape(std::make_shared<whiteboard::ShapeModel>(board.toolsList[0],
                                                                           QPointF(m_random.bounded(800), 0)),
                                  layer);
        const ShapePointer shape = any(shapes);
        if (what < 16) {
            board.setActiveShape(shape);
            return board.deleteActiveShape();
        }
        const auto changed = ParamsReader(toArgument(*shape).toList()).readObject<whiteboard::ShapeModel>();
        changed->x = m_random.bounded(800);
        board.changeShape(changed);
    }

    // What somebody else does, who sees what the server has.
    void othersChange() {
        const auto act = [this](const char *command, const QVariantList &arguments) {
            m_room.act(m_other, QString("share.") + command, arguments);
        };
        const auto add = [&] {
            const QString id =
                m_client.area<WhiteBoardShareArea>(m_board)->layerIdPrefix() + Utils::newId().last(12);
            act("addNewLayer", {"0", room::values(room::Layer{.id = id, .index = 1})});
            act("changeActiveLayer", {"0", id});
        };
        const std::vector<room::Layer> &layers = page().layers;
        if (layers.empty())
            return add();
        const auto any = [&](const auto &list) {
            return list.at(std::size_t(m_random.bounded(int(list.size()))));
        };
        const room::Layer layer = any(layers);
        const int what = m_random.bounded(20);
        if (what == 0)
            return add();
        if (what == 1) {
            if (layers.size() == 1)
                add();
            act("removeLayer", {"0", layer.id});
            return act("changeActiveLayer", {"0", any(layers).id});
        }
        if (what == 2)
            return act("changeActiveLayer", {"0", layer.id});
        if (what == 3)
            return act("clearLayer", {layer.id});
        const room::Point place{double(m_random.bounded(800)), 0};
        if (what < 12 || layer.shapes.empty())
            return act("addShape", {layer.id, room::values(room::Shape::drawn("pen", Utils::newId(), place,
                                                                              {{0, 0}, {5, 5}}))});
        room::Shape shape = any(layer.shapes);
        if (what < 16)
            return act("removeShape", {layer.id, shape.id});
        shape.x = place.x;
        act("changeShape", {layer.id, room::values(shape)});
    }

    const Block &page() const { return m_room.share.find(m_board)->blocks.at(0); }

    Room &m_room;
    test::ShareClient &m_client;
    const QString m_board;
    QRandomGenerator m_random;
    WhiteBoardExtended m_view;
    room::Client m_other{nullptr, {}, nullptr};
};

} // namespace

class SharedDrawingTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts() && isRegistered); }

    // In the end, both see the same, whoever was quicker. The board in the other window stays as it was.
    void twoDrawAtOnce() {
        Room room;
        room.share.open();
        const auto addBoard = [&](const QString &id, const QString &windowId) {
            room.share.add({.type = Area::WHITEBOARD,
                            .id = id,
                            .windowId = windowId,
                            .blocks = {Block::page(0, id + " layer")}});
        };
        addBoard("first", "s1");
        addBoard(BOARD, "s2");
        QVariantMap parameters;
        for (const auto &[name, value] : room.portal.parameters.asKeyValueRange())
            parameters[name] = value;
        QProcess other;
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("PALVANT_ROOM", QJsonDocument::fromVariant(parameters).toJson());
        other.setProcessEnvironment(environment);
        other.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        other.start(QCoreApplication::applicationFilePath(), {"TheOtherDrawer"});
        QByteArray told;
        connect(&other, &QProcess::readyRead, this, [&] { told += other.readAll(); });

        test::ShareClient client(room);
        QTRY_COMPARE(room.clients().size(), 2u);
        room.delay(true);
        connect(&room, &Room::commanded, &room,
                [&room] { QTimer::singleShot(30, &room, [&room] { room.arrive(); }); });
        Drawer drawer(client, 1, true);
        drawer.draw();
        QTRY_VERIFY(told.contains("done\n"));
        room.delay(false);
        client.settle();
        for (room::Client *participant : room.clients()) {
            bool heard = false;
            participant->call("share", "setMouse", {"", 0, 0}, [&](const QVariant &) { heard = true; });
            QVERIFY(room.waitUntil([&] { return heard; }));
        }
        other.write("\n");
        QTRY_VERIFY(told.endsWith("\n") && told.contains("\nall "));
        const QByteArray seen = told.mid(told.indexOf("\nall ") + 5).chopped(1);
        QVERIFY(seen.count('|') > 50);
        QCOMPARE(seen.split('|'), ("first layer*:|" + drawer.all()).split('|'));
        QCOMPARE(room.complaints(), QStringList());
        other.waitForFinished();
    }

    // Whatever happens while own changes are on their way: in the end, the participant sees what the server
    // has. So everybody sees the same.
    void seesWhatTheServerHas() {
        Room room;
        test::ShareClient client(room);
        for (quint32 seed = 1; seed <= ROUNDS; ++seed) {
            const QString board = Utils::newId();
            room.share.add({.type = Area::WHITEBOARD, .id = board, .blocks = {Block::page(0, board + "1")}});
            client.hear();
            Crowd crowd(room, client, board, seed);
            for (int step = 0; step < 60; ++step)
                crowd.step();
            crowd.finish();
            if (crowd.seen() != crowd.held())
                qWarning("Round %u:", seed);
            QCOMPARE(crowd.seen(), crowd.held());
            room.share.remove(board);
        }
        QCOMPARE(room.complaints().filter("ERROR"), QStringList());
    }
};

PALVANT_SUITE(SharedDrawingTest)
#include "SharedDrawingTest.moc"
