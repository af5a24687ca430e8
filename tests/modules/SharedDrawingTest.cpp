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

    // Everything on the board. The shapes of each layer are sorted, since their order can differ.
    QByteArray all() const {
        QStringList lines;
        for (const whiteboard::LayerPointer &layer : m_view.board.activeBlock()->layersList) {
            QStringList shapes;
            for (const ShapePointer &shape : layer->shapesList)
                shapes << Utils::objectProperties(toArgument(*shape));
            shapes.sort();
            lines << layer->id + (layer == m_view.board.activeLayer() ? "*" : "") << shapes;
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
        QTRY_COMPARE_WITH_TIMEOUT(room.clients().size(), 2u, 30'000);
        Drawer drawer(client, 1, true);
        drawer.draw();
        QTRY_VERIFY_WITH_TIMEOUT(told.contains("done\n"), 60'000);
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
};

PALVANT_SUITE(SharedDrawingTest)
#include "SharedDrawingTest.moc"
