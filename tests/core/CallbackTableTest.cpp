#include "core/connection/CallbackTable.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class Receiver : public QObject {
public:
    CallbackTable callbacks;
    QVariantList got;

    Receiver() {
        callbacks.add("plain", this, &Receiver::plain);
        callbacks.add("values", this, &Receiver::values);
        callbacks.add("optional", this, &Receiver::optional);
        callbacks.add("open", this, &Receiver::open);
        callbacks.add("nothing", this, &Receiver::nothing);
    }

private:
    bool plain(bool flag, int integer, double number, const QString &text) {
        got = {flag, integer, number, text.isNull() ? QVariant() : text};
        return true;
    }
    QVariantList values(const QByteArray &bytes, const QVariantList &list, const QVariant &any) {
        return {bytes, list, any};
    }
    void optional(const QString &text, std::optional<int> first, std::optional<QString> second) {
        got = {text, first ? QVariant(*first) : QVariant(), second ? QVariant(*second) : QVariant()};
    }
    QString open(bool flag, const FurtherArguments &further) {
        got = further;
        return flag ? "yes" : "no";
    }
    void nothing() { got = {"called"}; }
};

} // namespace

class CallbackTableTest : public QObject {
    Q_OBJECT

private slots:
    void calls_data() {
        QTest::addColumn<QString>("command");
        QTest::addColumn<QVariantList>("arguments");
        QTest::addColumn<QVariantList>("got"); // "refused" for an argument error
        const auto row = [](const char *name, const char *command, const QVariantList &arguments,
                            const QVariantList &got) { QTest::newRow(name) << command << arguments << got; };
        const QVariant absent;
        const QVariantList refused{"refused"};
        row("as they are", "plain", {true, 7, 1.5, "a"}, {true, 7, 1.5, "a"});
        row("numbers of the other kind", "plain", {false, 7.0, 2, "a"}, {false, 7, 2.0, "a"});
        row("absent text", "plain", {true, 7, 1.5, absent}, {true, 7, 1.5, absent});
        row("empty text", "plain", {true, 7, 1.5, QString()}, {true, 7, 1.5, ""});
        row("number as a flag", "plain", {1, 7, 1.5, "a"}, refused);
        row("nothing for a flag or a number", "plain", {absent, absent, absent, "a"}, {false, 0, 0.0, "a"});
        row("fraction for an integer", "plain", {true, -7.5, 1.5, "a"}, {true, -7, 1.5, "a"});
        row("too large an integer", "plain", {true, 0x1p31, 1.5, "a"}, refused);
        row("text as a number", "plain", {true, 7, "1.5", "a"}, refused);
        row("number as a text", "plain", {true, 7, 1.5, 5}, refused);
        row("one too few", "plain", {true, 7, 1.5}, refused);
        row("one too many", "plain", {true, 7, 1.5, "a", 12}, {true, 7, 1.5, "a"});
        row("two too many", "plain", {true, 7, 1.5, "a", 12, 13}, refused);
        row("one for none", "nothing", {12}, {"called"});
        row("left out", "optional", {"a"}, {"a", absent, absent});
        row("given and absent", "optional", {"a", absent, "b"}, {"a", absent, "b"});
        row("another kind of optional", "optional", {"a", "b"}, refused);
        row("a surplus for an optional one", "optional", {"a", 1, "b", 3}, {"a", 1, "b"});
        row("further ones lose the last", "open", {true, 1, "b"}, {1});
        row("no further ones", "open", {true}, {});
    }

    void calls() {
        QFETCH(QString, command);
        QFETCH(QVariantList, arguments);
        Receiver receiver;
        try {
            receiver.callbacks.call(command, arguments);
        } catch (const ArgumentError &) {
            receiver.got = {"refused"};
        }
        QTEST(receiver.got, "got");
    }

    void givesAnswers() {
        Receiver receiver;
        QCOMPARE(receiver.callbacks.call("plain", {true, 7, 1.5, "a"}), QVariant(true));
        const QVariantList values{QByteArray("b"), QVariantList{1}, QVariant()};
        QCOMPARE(receiver.callbacks.call("values", values), QVariant(values));
        QVERIFY(!receiver.callbacks.call("nothing", {}).isValid());
        QCOMPARE(receiver.callbacks.call("open", {false, 1, 2}, true), QVariant("no"));
        QCOMPARE(receiver.got, (QVariantList{1, 2}));
    }

    void knowsNothingElse() {
        auto receiver = std::make_unique<Receiver>();
        QVERIFY_EXCEPTION_THROWN(receiver->callbacks.call("deleteLater", {}), Error);
        auto part = std::make_unique<QObject>();
        receiver->callbacks.add("part", part.get(), &QObject::deleteLater);
        part.reset();
        QVERIFY_EXCEPTION_THROWN(receiver->callbacks.call("part", {}), Error);
        receiver->callbacks.call("nothing", {});
        const CallbackTable callbacks = receiver->callbacks;
        receiver.reset();
        QVERIFY_EXCEPTION_THROWN(callbacks.call("nothing", {}), Error);
    }
};

PALVANT_SUITE(CallbackTableTest)
#include "CallbackTableTest.moc"
