#include "platform/amf/Amf.h"

#include "support/Fuzz.h"
#include "support/Suite.h"

namespace palvant::amf {

namespace {

// Describes a value together with its type, because for QVariant 1 and 1.0 are equal.
QString describe(const QVariant &value) {
    QString text;
    QDebug(&text) << qSetRealNumberPrecision(17) << value;
    return text;
}

QByteArray bytes(const char *hex) {
    return QByteArray::fromHex(hex);
}

// So many lists, each inside the one before.
QByteArray lists(int depth) {
    return bytes("090301").repeated(depth - 1) + bytes("090101");
}

struct Case {
    const char *name;
    const char *hex;
    QVariant value;
    bool written = true; // whether the value is also written in this form, not only read
};

// The bytes are written by hand from the published formats.
const QList<Case> &cases3() {
    static const QVariantMap two{{"a", 1}, {"b", 2}};
    static const QList<Case> cases{
        {"undefined", "00", {}, false},
        {"null", "01", {}},
        {"false", "02", false},
        {"true", "03", true},
        {"0", "04 00", 0},
        {"most in one byte", "04 7f", 127},
        {"least in two", "04 8100", 128},
        {"most in two", "04 ff7f", 16383},
        {"least in three", "04 818000", 16384},
        {"most in three", "04 ffff7f", 2097151},
        {"least in four", "04 80c08000", 2097152},
        {"greatest", "04 bfffffff", 268435455},
        {"-1", "04 ffffffff", -1},
        {"least", "04 c0808000", -268435456},
        {"1.5", "05 3ff8000000000000", 1.5},
        {"a whole double", "05 3ff0000000000000", 1.0},
        {"beyond 29 bits", "05 41b0000000000000", 268435456.0},
        {"no text", "06 01", ""},
        {"text", "06 05 d0b9", "й"},
        {"text beyond 16 bits", "06 09 f09f9982", "🙂"},
        {"text that isn't UTF-8", "06 07 61ff62", "a\ufffdb", false},
        {"the same text again", "09 0b01 0605 6162 0601 0603 63 0600 0602",
         QVariantList{"ab", "", "c", "ab", "c"}, false},
        {"XML document", "07 09 3c612f3e", "<a/>", false},
        {"XML", "0b 09 3c612f3e", "<a/>", false},
        {"bytes", "0c 07 0061ff", QByteArray("\0a\xff", 3)},
        {"date", "08 01 408f400000000000", QDateTime::fromMSecsSinceEpoch(1000, Qt::UTC)},
        {"no date", "08 01 7ff8000000000000", QDateTime()},
        {"a date beyond all calendars", "08 01 7e37e43c8800759c", QDateTime(), false},
        {"list", "09 05 01 0401 02", QVariantList{1, false}},
        {"list with names", "09 03 0361 0401 01 0402", QVariantMap{{"a", 1}, {"0", 2}}, false},
        {"the same list again", "09 07 01 0903010405 0902 0902",
         QVariantList{QVariantList{5}, QVariantList{5}, QVariantList{5}}, false},
        {"object", "0a 0b 01 0361 0401 0362 0402 01", two},
        {"nameless member", "0a 1b 01 01 0401 0361 0402 01", QVariantMap{{"", 1}, {"a", 2}}},
        {"typed objects of one class", "09 05 01 0a 23 07466f6f 0361 0362 0401 0402 0a 01 0403 0404",
         QVariantList{two, QVariantMap{{"a", 3}, {"b", 4}}}, false},
        {"typed object with further members", "0a 1b 07466f6f 0361 0401 0362 0402 01", two, false},
        {"the same object again", "09 05 01 0a 0b 01 0361 0401 0362 0402 01 0a 02", QVariantList{two, two},
         false},
        {"list around an array", "0a 07 23 612e4172726179436f6c6c656374696f6e 09 03 01 0405", QVariantList{5},
         false},
        {"vector of int", "0d 05 00 00000001 ffffffff", QVariantList{1, -1}, false},
        {"vector of uint", "0e 05 01 00000001 ffffffff", QVariantList{1, 4294967295.0}, false},
        {"vector of double", "0f 03 00 3ff8000000000000", QVariantList{1.5}, false},
        {"vector of objects", "10 05 00 07466f6f 01 0a0b0101", QVariantList{QVariant(), QVariantMap()},
         false},
        {"dictionary", "11 05 00 0603 61 0401 0407 0402", QVariantMap{{"a", 1}, {"7", 2}}, false},
    };
    return cases;
}

const QList<Case> &cases0() {
    static const QVariantMap one{{"a", 1.0}};
    static const QList<Case> cases{
        {"nothing", "", QVariantList{}},
        {"plain values", "00 3ff8000000000000 0101 0100 05 06 0d", QVariantList{1.5, true, false, {}, {}, {}},
         false},
        {"plain values out", "00 3ff8000000000000 0101 0100 05", QVariantList{1.5, true, false, {}}},
        {"texts", "02 0002 d0b9 02 0000", QVariantList{"й", ""}},
        {"long text and XML", "0c 00000001 61 0f 00000001 62", QVariantList{"a", "b"}, false},
        {"date", "0b 408f400000000000 0000", QVariantList{QDateTime::fromMSecsSinceEpoch(1000, Qt::UTC)}},
        {"object", "03 0001 61 00 3ff0000000000000 0000 09", QVariantList{one}},
        {"typed object", "10 0003 466f6f 0001 61 00 3ff0000000000000 0000 09", QVariantList{one}, false},
        {"list", "0a 00000002 05 0101", QVariantList{QVariant(QVariantList{QVariant(), true})}},
        {"named array, whatever its count", "08 00000007 0001 61 00 3ff0000000000000 0000 09",
         QVariantList{one}, false},
        {"named array with numbers for names", "08 00000002 0001 31 0100 0001 30 0101 0000 09",
         QVariantList{QVariant(QVariantList{true, false})}, false},
        {"the same object again", "0a 00000001 03 000009 07 0001",
         QVariantList{QVariantList{QVariantMap()}, QVariantMap()}, false},
        {"bytes", "11 0c 05 0001", QVariantList{QByteArray("\0\1", 2)}},
        {"AMF 3 with one table for all", "11 0603 61 05 11 0600 11 0405", QVariantList{"a", {}, "a", 5},
         false},
    };
    return cases;
}

void addRows(const QList<Case> &cases) {
    QTest::addColumn<Case>("row");
    for (const Case &each : cases)
        QTest::newRow(each.name) << each;
}

} // namespace

class AmfTest : public QObject {
    Q_OBJECT

private slots:
    void amf3_data();
    void amf3();
    void amf0_data();
    void amf0();
    void mixed();
    void refusesToWrite();
    void broken_data();
    void broken();
    void repeats_data();
    void repeats();
    void survivesDamage();
};

void AmfTest::amf3_data() {
    addRows(cases3());
}

void AmfTest::amf3() {
    QFETCH(Case, row);
    const QByteArray encoded = bytes(row.hex);
    QCOMPARE(describe(read3(encoded)), describe(row.value));
    if (row.written)
        QCOMPARE(write3(row.value).toHex(), encoded.toHex());
}

void AmfTest::amf0_data() {
    addRows(cases0());
}

void AmfTest::amf0() {
    QFETCH(Case, row);
    const QByteArray encoded = bytes(row.hex);
    QCOMPARE(describe(read0(encoded)), describe(row.value));
    if (row.written)
        QCOMPARE(write0(row.value.toList()).toHex(), encoded.toHex());
}

void AmfTest::mixed() {
    const QVariantList values{
        "a", 1, QVariant(), true, QVariantList{"b", 2}, QVariantMap{{"c", 3}}, QByteArray("d")};
    QCOMPARE(writeMixed(values).toHex(),
             bytes("02 0001 61 00 3ff0000000000000 05 0101"
                   "11 09 05 01 0603 62 0402 11 0a 0b 01 0363 0403 01 11 0c 03 64")
                 .toHex());
}

void AmfTest::refusesToWrite() {
    QVERIFY_EXCEPTION_THROWN(write3(QVariantList{QSize(1, 2)}), std::invalid_argument);
    QVERIFY_EXCEPTION_THROWN(write0({QSize(1, 2)}), std::invalid_argument);
    QVERIFY_EXCEPTION_THROWN(write0({QVariantMap{{QString(65536, 'a'), 1}}}), std::length_error);
}

void AmfTest::broken_data() {
    QTest::addColumn<QByteArray>("encoded");
    QTest::addColumn<bool>("amf0");
    const auto row3 = [](const char *name, const QByteArray &encoded) {
        QTest::newRow(name) << encoded << false;
    };
    const auto row0 = [](const char *name, const QByteArray &encoded) {
        QTest::newRow(name) << encoded << true;
    };

    row3("nothing", {});
    row3("an unknown kind", bytes("12"));
    row3("more than one value", bytes("0101"));
    row3("an integer cut off", bytes("04 ff"));
    row3("a double cut off", bytes("05 3ff8"));
    row3("a text longer than the data", bytes("06 07 6162"));
    row3("bytes of 256 MB", bytes("0c ffffffff 00"));
    row3("a list of 256 million items", bytes("09 ffffffff 01 01"));
    row3("a vector longer than the data", bytes("0f 05 00 3ff8000000000000"));
    row3("a class of 32 million members", bytes("0a fffffff3 01 01"));
    row3("a text that isn't there", bytes("06 02"));
    row3("an object that isn't there", bytes("09 02"));
    row3("a class that isn't there", bytes("0a 05"));
    row3("a list within itself", bytes("09 03 01 09 00"));
    row3("an object within itself", bytes("0a 0b 01 0361 0a00 01"));
    row3("an object in a form of its own", bytes("0a 07 07466f6f 01"));
    row3("a dictionary whose key is a list", bytes("11 03 00 090101 01"));
    row3("lists 101 deep", lists(101));

    row0("an unknown kind of AMF 0", bytes("04"));
    row0("a text of AMF 0 longer than the data", bytes("02 0003 6162"));
    row0("a list of 4 billion items", bytes("0a ffffffff 05"));
    row0("an object without an end", bytes("03 0001 61 05"));
    row0("a list of AMF 0 within itself", bytes("0a 00000001 07 0000"));
    row0("lists 101 deep, the inner ones AMF 3", bytes("0a 00000001").repeated(50) + bytes("11") + lists(51));
}

void AmfTest::broken() {
    QFETCH(QByteArray, encoded);
    QFETCH(bool, amf0);
    QVERIFY_EXCEPTION_THROWN(amf0 ? void(read0(encoded)) : void(read3(encoded)), DecodeError);
}

// A reference takes only a byte or two, but can stand for a large value. So all values together have a limit.
void AmfTest::repeats_data() {
    QTest::addColumn<QByteArray>("encoded");
    QTest::addColumn<bool>("fits");

    // Each list holds the one before it.
    const auto chain = [](quint8 length) {
        QByteArray encoded = bytes("0a 000000") + char(length) + bytes("0a 00000000");
        for (quint8 i = 1; i < length; ++i)
            encoded += bytes("0a 00000001 07 00") + char(i);
        return encoded;
    };
    QTest::newRow("a chain 100 deep") << chain(99) << true;
    QTest::newRow("a chain 101 deep") << chain(100) << false;

    // Each list holds the one before it ten times.
    const auto tree = [](quint8 height) {
        QByteArray encoded = bytes("0a 000000") + char(height) + bytes("0a 00000000");
        for (quint8 i = 1; i < height; ++i)
            encoded += bytes("0a 0000000a") + (bytes("07 00") + char(i)).repeated(10);
        return encoded;
    };
    QTest::newRow("a million leaves") << tree(7) << true;
    QTest::newRow("ten million leaves") << tree(8) << false;

    const auto text = [](int times) {
        return bytes("11 06 81 81 01") + QByteArray(8192 + 64, 'x') + bytes("11 06 00").repeated(times);
    };
    QTest::newRow("a text 1,000 times") << text(1000) << true;
    QTest::newRow("a text 5,000 times") << text(5000) << false;

    const auto objects = [](int times) {
        return bytes("11 0a 13 01 81 81 01") + QByteArray(8192 + 64, 'x') + bytes("01") +
               bytes("11 0a 01 01").repeated(times);
    };
    QTest::newRow("1,000 objects of a class") << objects(1000) << true;
    QTest::newRow("5,000 objects of a class") << objects(5000) << false;
}

void AmfTest::repeats() {
    QFETCH(QByteArray, encoded);
    QFETCH(bool, fits);
    if (fits)
        read0(encoded);
    else
        QVERIFY_EXCEPTION_THROWN(read0(encoded), DecodeError);
}

// Reads damaged bytes. If they can be read at all, the value can also be written and read again.
void AmfTest::survivesDamage() {
    QList<QByteArray> samples3;
    QList<QByteArray> samples0;
    for (const Case &each : cases3()) {
        samples3 << bytes(each.hex);
        samples0 << bytes("11") + bytes(each.hex);
    }
    for (const Case &each : cases0())
        samples0 << bytes(each.hex);

    test::Fuzz(samples3).run(250'000, [](const QByteArray &damaged) {
        QVariant value;
        try {
            value = read3(damaged);
        } catch (const DecodeError &) {
            return;
        }
        read3(write3(value));
    });
    test::Fuzz(samples0).run(250'000, [](const QByteArray &damaged) {
        QVariantList values;
        try {
            values = read0(damaged);
        } catch (const DecodeError &) {
            return;
        }
        read0(writeMixed(values));
    });
}

} // namespace palvant::amf

using palvant::amf::AmfTest;
PALVANT_SUITE(AmfTest)

#include "AmfTest.moc"
