#include "lib/records/ParamsReader.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class Item final : public PlainRecord<Item> {
public:
    Field<bool> flag{this, "flag"};
    Field<double> number{this, "number"};
    auto fields() { return std::tie(flag, number); }
};

class Shape : public WireRecord {
public:
    static constexpr bool skipsFirstParam = true;
    static std::shared_ptr<Shape> getSybclassByType(const QString &type);

    Field<QString> type{this, "type"};
    void write(ParamsReader &out) const override {
        out.writeString("org.zelvora.Shape");
        out.writeString(type);
    }
    void read(ParamsReader &in) override { type = in.readString(); }
};

class Circle final : public Shape {
public:
    Field<int> radius{this, "radius"};
    void write(ParamsReader &out) const override {
        Shape::write(out);
        out.writeInt(radius);
    }
    void read(ParamsReader &in) override {
        Shape::read(in);
        radius = in.readInt();
    }
};

std::shared_ptr<Shape> Shape::getSybclassByType(const QString &type) {
    return type == "circle" ? std::make_shared<Circle>() : nullptr;
}

} // namespace

class ParamsReaderTest : public QObject {
    Q_OBJECT

private slots:
    void writesRecordsFlat() {
        const auto first = std::make_shared<Item>();
        first->flag = true;
        first->number = 1.5;
        const auto second = std::make_shared<Item>();
        second->number = 2.5;
        ParamsReader params;
        params.writeString("abc");
        params.writeInt(5);
        params.writeArray(std::vector{first, second});
        params.writeString({});
        params.writeNumber(qQNaN());
        QCOMPARE(params.paramsList(), (QVariantList{"abc", 5, 2, true, 1.5, false, 2.5, "", 0.0}));
        QCOMPARE(params.readString(), "abc");
        QCOMPARE(params.readInt(), 5);
        const auto items = params.readArray<Item>();
        QCOMPARE(items.size(), 2u);
        QCOMPARE(items[1]->number(), 2.5);
        QCOMPARE(params.paramsList(), (QVariantList{"", 0.0}));
    }

    void checksKinds_data() {
        QTest::addColumn<QVariant>("value");
        QTest::addColumn<bool>("isInt");
        QTest::addColumn<bool>("isNumber");
        QTest::addColumn<bool>("isBoolean");
        QTest::addColumn<bool>("isText");
        QTest::newRow("integer") << QVariant(7) << true << true << false << false;
        QTest::newRow("whole real") << QVariant(7.0) << true << true << false << false;
        QTest::newRow("real") << QVariant(7.5) << false << true << false << false;
        QTest::newRow("large real") << QVariant(2147483648.0) << false << true << false << false;
        QTest::newRow("not a number") << QVariant(qQNaN()) << false << true << false << false;
        QTest::newRow("flag") << QVariant(true) << false << false << true << false;
        QTest::newRow("text") << QVariant("7") << false << false << false << true;
        QTest::newRow("absent") << QVariant() << false << false << false << false;
    }

    void checksKinds() {
        QFETCH(QVariant, value);
        const auto reads = [&](auto read) {
            ParamsReader params({value, "rest"});
            bool isRead = true;
            try {
                (params.*read)();
            } catch (const ArgumentError &error) {
                isRead = false;
                if (error.message() != "Parameter isn't correct, please check order of the params")
                    qFatal("another message");
            }
            // The value is taken from the list whether it could be read or not.
            return isRead && params.valuesLeft() == 1;
        };
        QTEST(reads(&ParamsReader::readInt), "isInt");
        QTEST(reads(&ParamsReader::readNumber), "isNumber");
        QTEST(reads(&ParamsReader::readBoolean), "isBoolean");
        QTEST(ParamsReader({value}).readOptionalString().has_value(), "isText");
    }

    void missingValues() {
        ParamsReader params;
        QVERIFY(params.readString().isNull());
        QVERIFY(!params.readByteArray());
        QVERIFY_EXCEPTION_THROWN(params.readInt(), ArgumentError);
        params.setParamsList({3, "a"});
        QCOMPARE(params.readIndefiniteArray(), (QVariantList{"a", {}, {}}));
        params.setParamsList({-1, "a"});
        QVERIFY(params.readArray<Item>().empty());
        QCOMPARE(params.valuesLeft(), 1);
    }

    void refusesImpossibleCounts() {
        ParamsReader records({3, true, 1.5});
        QVERIFY_EXCEPTION_THROWN(records.readArray<Item>(), ArgumentError);
        QCOMPARE(records.valuesLeft(), 2);
        ParamsReader values({2000000000, 1});
        QVERIFY_EXCEPTION_THROWN(values.readIndefiniteArray(), ArgumentError);
    }

    void findsConcreteKinds() {
        ParamsReader::registerAbstractClass<Shape>();
        const auto circle = std::make_shared<Circle>();
        circle->type = "circle";
        circle->radius = 4;
        ParamsReader params;
        params.writeArray(std::vector{circle, circle});
        const auto shapes = params.readArray<Shape>();
        QCOMPARE(shapes.size(), 2u);
        QCOMPARE(std::dynamic_pointer_cast<Circle>(shapes[1])->radius(), 4);

        params.setParamsList({1, "org.zelvora.Shape", "square"});
        QVERIFY_EXCEPTION_THROWN(params.readArray<Shape>(), ArgumentError);
        params.setParamsList({"org.zelvora.Shape", "square"});
        QVERIFY(!params.readObject<Shape>());
        QCOMPARE(params.valuesLeft(), 2);
    }
};

PALVANT_SUITE(ParamsReaderTest)
#include "ParamsReaderTest.moc"
