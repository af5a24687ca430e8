/*
 * Checks how whiteboard tools, shapes and blocks become flat lists of values and are read back,
 * and how a block keeps one of its layers active. A record writes itself to a ParamsReader, whose
 * list is then compared, and read() takes the values in the same order. The lists carry no names,
 * so the place of a value gives its meaning, and a wrong or missing value must be refused before
 * it shifts the rest.
 */
#include "lib/whiteboard/model/BlockModel.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::whiteboard;

namespace {

const QString PACKAGE = "org.zelvora.palvant.modules.share.model.whiteboard.";

QVariantList written(const IConvertable &record) {
    ParamsReader out;
    record.write(out);
    return out.paramsList();
}

// Gives the number of each layer and marks the active one with a star, as in "*0", "1".
QStringList names(const BlockModel &block) {
    QStringList all;
    for (const LayerPointer &layer : block.layersList)
        all += (layer == block.activeLayer() ? "*" : "") + QString::number(layer->index);
    return all;
}

} // namespace

class WhiteboardModelTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts("en")); }

    void shapesTravel_data() {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QVariantList>("tool");
        QTest::addColumn<QSizeF>("size");
        const auto row = [](const char *type, const QString &name, const QVariantList &settings,
                            QSizeF size) {
            QTest::newRow(type) << type
                                << QVariantList{PACKAGE + "tools.WhiteBoard" + name + "ToolModel", type} +
                                       settings
                                << size;
        };
        row("line", "Line", {1.0, 10.0, 65280.0}, {20, 7.5});
        row("pen", "Pen", {1.0, 10.0, 16711680.0}, {20, 7.5});
        row("marker", "Marker", {0.6, 10.0, 16711680.0}, {20, 7.5});
        row("rectangle", "Rectangle", {1.0, 10.0, 16750848.0}, {20, 7.5});
        row("ellipse", "Ellipse", {1.0, 10.0, 16711935.0}, {20, 7.5});
        // The points span 20 by 7.5 as for the other kinds, but a text is written with 30 by 15.
        row("text", "Text", {0.0, 14.0, "_sans", ""}, {30, 15});
    }

    void shapesTravel() {
        QFETCH(QString, type);
        QFETCH(QVariantList, tool);
        QFETCH(QSizeF, size);
        ShapeModel shape(ToolModel(type), {5, 6.5});
        shape.rotation = 45;
        shape.scaleX = 2;
        shape.scaleY = -1;
        // The depth travels as a whole number and is expected as -1.
        shape.depth = -1.5;
        shape.pointsList = {{0, 0}, {20, 7.5}};
        // The tag of a shape follows from that of its tool: "tools.WhiteBoardPenToolModel" gives
        // "shapes.WhiteBoardPenShapeModel".
        const QString tag = tool.first().toString().replace("tools.", "shapes.").replace("Tool", "Shape");
        // Tag, kind, id, x, y, width, rotation, height, both scales and depth come first. The tool
        // follows with its own tag and kind, and at the end the number of points with x and y for
        // each.
        const QVariantList expected =
            QVariantList{tag, type, shape.id, 5.0, 6.5, size.width(), 45.0, size.height(), 2.0, -1.0, -1} +
            tool + QVariantList{2, 0.0, 0.0, 20.0, 7.5};
        QCOMPARE(written(shape), expected);

        // Whole numbers can arrive as integers, and the tag isn't used.
        QVariantList received = expected;
        received[0] = "another";
        received[3] = 5;
        // The additional value belongs to whatever comes next, so read() must leave it in place.
        ParamsReader in(received + QVariantList{"next"});
        ShapeModel read;
        read.read(in);
        QCOMPARE(in.valuesLeft(), 1);
        QCOMPARE(written(read), expected);
    }

    void coloursWrap() {
        // A colour is held in 32 bits. The fraction is cut off, -1 wraps to 2^32 - 1, and infinity
        // gives 0. A plain cast of the last two to an unsigned number would be undefined.
        for (const auto &[sent, held] :
             {std::pair{16711680.5, 16711680u}, {-1.0, 4294967295u}, {qInf(), 0u}}) {
            ToolModel tool;
            ParamsReader in({"", "pen", 1, 10, sent});
            tool.read(in);
            QCOMPARE(tool.color, held);
        }
    }

    void refusesWhatIsNoShape_data() {
        // The index of the value to spoil in the list of a pen. The shape itself fills 0 to 10 and
        // the tool 11 to 15, so 12 is the kind of the tool and 16 the number of points.
        QTest::addColumn<int>("place");
        QTest::addColumn<QVariant>("value");
        QTest::newRow("unknown kind") << 1 << QVariant("arrow");
        QTest::newRow("no kind") << 1 << QVariant(3);
        QTest::newRow("no place") << 3 << QVariant("5");
        QTest::newRow("a tool that draws nothing") << 12 << QVariant("selectionT");
        // Each point needs two values, and twice this number no longer fits an int, so the check
        // must hold without such a product.
        QTest::newRow("more points than values") << 16 << QVariant(2147483647);
    }

    void refusesWhatIsNoShape() {
        QFETCH(int, place);
        QFETCH(QVariant, value);
        QVariantList list = written(ShapeModel(ToolModel("pen"), {}));
        list[place] = value;
        ShapeModel shape;
        ParamsReader in(list);
        QVERIFY_EXCEPTION_THROWN(shape.read(in), ArgumentError);
    }

    void blocksTravel() {
        BlockModel block;
        const LayerPointer layer = block.layersList.first();
        QCOMPARE(written(block), (QVariantList{1, layer->id(), 0, "Layer 0", 0, "0", layer->id()}));

        BlockModel page("3");
        page.addNewLayer();
        page.layersList.last()->shapesList.append(std::make_shared<ShapeModel>(ToolModel("pen"), QPointF()));
        page.activeLayer = page.layersList.last();
        ParamsReader in(written(page));
        // block still has the layer it was made with, so this also shows that read() replaces the
        // old layers.
        block.read(in);
        QCOMPARE(written(block), written(page));
        QCOMPARE(block.activeLayer(), block.layersList.last());

        // No layer has the id "gone", so none is active. The id is kept all the same and written
        // again.
        in.setParamsList({0, "4", "gone"});
        block.read(in);
        QVERIFY(!block.activeLayer());
        QCOMPARE(written(block), (QVariantList{0, "4", "gone"}));
    }

    void aLayerOfTheBlockIsAlwaysActive() {
        BlockModel block;
        for (int i = 0; i < 3; ++i)
            block.addNewLayer();
        QCOMPARE(names(block), (QStringList{"*0", "1", "2", "3"}));
        QVERIFY(!block.setActiveLayerId("another"));
        block.activeLayer = block.layersList.at(1);
        QSignalSpy changes(&block, &Record::fieldChanged);
        block.layersList.removeAt(0);
        // Layer 0 was not the active one, so its removal leaves the choice alone.
        QCOMPARE(changes.size(), 0);
        block.layersList.removeAt(0);
        // The active layer 1 has gone, and 2, which moved to its place, is active now. This takes
        // a single notice.
        QCOMPARE(names(block), (QStringList{"*2", "3"}));
        QCOMPARE(changes.size(), 1);
        block.activeLayer = block.layersList.last();
        // Nothing follows the active layer this time, so the one before it takes over.
        block.layersList.removeAt(1);
        QCOMPARE(names(block), (QStringList{"*2"}));
        // A new layer never gets the number of an earlier one.
        block.addNewLayer();
        QCOMPARE(names(block), (QStringList{"*2", "4"}));
        // Even an emptied block goes on counting, and its first new layer becomes the active one.
        block.layersList.clear();
        block.addNewLayer();
        QCOMPARE(names(block), (QStringList{"*5"}));
    }
};

PALVANT_SUITE(WhiteboardModelTest)
#include "WhiteboardModelTest.moc"
