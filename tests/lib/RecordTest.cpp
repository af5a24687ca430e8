/*
 * Checks records, whose fields announce their changes, and the observable lists that hold such
 * records. An announced write goes from the field to Record::fieldChanged, and a list that holds
 * the record passes it on as recordChanged, and as dataChanged to its views. The tests count these
 * signals or collect what they carry, because both a missing and a needless notice would be a
 * fault. Person brings together fields with different rules, so that one record serves nearly all
 * the tests.
 */
#include "lib/records/ObservableList.h"
#include "support/Suite.h"

#include <QAbstractItemModelTester>
#include <QSignalSpy>

using namespace palvant;

namespace {

class Person final : public Record {
public:
    explicit Person(const QString &who = {}) { name = who; }
    QString lineOfText() const override { return name; }

    // The function cleans a text before it is compared and stored. After Person(" Ann "), writing
    // "Ann" is therefore no change.
    Field<QString> name{this, "name", {}, Announce::Changes, [](QString text) { return text.trimmed(); }};
    Field<int> age{this, "age"};
    // Writing false over false is announced here, which a field without this setting would pass
    // over.
    Field<bool> right{this, "right", false, Announce::EveryWrite};
    Field<std::optional<QString>> note{this, "note"};
    UndoField<QString> place{this, "place"};
};

QStringList names(const ObservableList<Person> &list) {
    QStringList all;
    for (const auto &person : list)
        all += person->name;
    return all;
}

} // namespace

class RecordTest : public QObject {
    Q_OBJECT

private slots:
    void announcesWhatReallyChanged() {
        Person person(" Ann ");
        QSignalSpy changes(&person, &Record::fieldChanged);
        person.name = "Ann";
        person.age = 0;
        QCOMPARE(changes.size(), 0);
        person.name = "Bea";
        person.right = false;
        person.note = "";
        // One notice each for the new name, for false written over false, and for the note, where
        // an empty text differs from no value.
        QCOMPARE(changes.size(), 3);
        QCOMPARE(changes.at(2).first().toString(), "note");
    }

    // A large letter is a change of the participant, and a small one is what the server says. "+" and "-"
    // answer the oldest change that waits for it. After "|", no answer comes any more.
    void ownChangesShowAtOnce_data() {
        QTest::addColumn<QString>("steps");
        QTest::addColumn<QString>("seen");
        const auto row = [](const char *name, const char *steps, const char *seen) {
            QTest::newRow(name) << steps << seen;
        };
        row("accepted", "aBb+c", "abc");
        row("accepted, and told later", "aB+b", "ab");
        row("refused", "aB-", "aba");
        // The accepted b is what the field goes back to when c is refused, although the server
        // never sent b itself.
        row("accepted, the next one refused", "aB+C-", "abcb");
        row("two in a row", "aBCb+c+", "abc");
        // The refusal of b shows nothing, because the newer c still waits and stays visible.
        row("two in a row, the first one refused", "aBC-c+", "abc");
        row("two in a row, the last one refused", "aBCb+-", "abcb");
        // While the own b waits, the c of the server is held back. The server's b then overtakes
        // it, so c is never seen.
        row("another participant was earlier", "aBcb+", "ab");
        row("another participant was later", "aBbc+", "abc");
        // The c is held back as well, but the refusal uncovers it: the field shows the server's
        // latest value and not the a from before.
        row("another participant, and refused", "aBc-", "abc");
        // With the wait given up, the next value of the server shows at once. The c that was held
        // back is not announced.
        row("the participant leaves the room", "aBc|d", "abd");
    }
    void ownChangesShowAtOnce() {
        QFETCH(QString, steps);
        Person person;
        QString seen;
        connect(&person, &Record::fieldChanged, this, [&] { seen += person.place; });
        QList<std::shared_ptr<void>> sent;
        for (const QChar step : steps) {
            if (step.isUpper()) {
                person.place.change(step.toLower());
                // The handle stands for the change just made and goes back to the record with its
                // answer. Letting go of it, as "|" does, ends the wait without an answer.
                sent << person.changeSent();
            } else if (step.isLower()) {
                person.place = step;
            } else if (step == '|') {
                sent.clear();
            } else {
                person.changeAnswered(sent.takeFirst(), step == '+');
            }
        }
        QTEST(seen, "seen");
    }

    void aFieldNameStaysValidWhileOthersAreAdded() {
        static const std::array<char[2], 500> others{};
        Person person("Ann");
        QString heard;
        // The name comes by reference, and the handler adds 500 more names before it reads it.
        // Adding names must not move the ones that are already there, or heard would get something
        // else than "name".
        connect(&person, &Record::fieldChanged, this, [&](const QString &name) {
            Record record;
            for (const char *other : others)
                QCOMPARE(Field<bool>(&record, other).name(), "");
            heard = name;
        });
        person.name = "Bea";
        QCOMPARE(heard, "name");
    }

    void findsFieldsByName() {
        Person person("Ann");
        // isTrue() reads a value as a condition: 0 and a missing text count as false, 7 and "Ann"
        // as true.
        QCOMPARE(person.field(u"age")->isTrue(), false);
        person.field(u"age")->setVariant(7);
        QCOMPARE(person.age(), 7);
        QVERIFY(person.field(u"age")->isTrue());
        QVERIFY(person.field(u"name")->isTrue());
        QVERIFY(!person.field(u"note")->isTrue());
        QVERIFY(!person.field(u"other"));
    }

    void listsAreSoundModels() {
        ObservableList<Person> list;
        // The tester follows the model's signals and ends the program when they don't fit its
        // contents, so each step below is checked for that too.
        const QAbstractItemModelTester tester(&list, QAbstractItemModelTester::FailureReportingMode::Fatal);
        const auto ann = std::make_shared<Person>("Ann");
        const auto bea = std::make_shared<Person>("Bea");
        const auto cid = std::make_shared<Person>("Cid");
        list.append({ann, bea});
        list.insert(1, cid);
        QCOMPARE(names(list), (QStringList{"Ann", "Cid", "Bea"}));
        // The second number is the place after the move, so 2 is the end of three rows. Qt's
        // beginMoveRows() counts otherwise and would need 3 here.
        list.move(0, 2);
        QCOMPARE(names(list), (QStringList{"Cid", "Bea", "Ann"}));
        list.move(2, 1);
        QCOMPARE(names(list), (QStringList{"Cid", "Ann", "Bea"}));

        QSignalSpy rows(&list, &QAbstractItemModel::dataChanged);
        bea->name = "Bo";
        QCOMPARE(rows.size(), 1);
        QCOMPARE(rows.first().first().toModelIndex().row(), 2);
        QCOMPARE(list.index(2).data().toString(), "Bo");

        list.remove(bea);
        // The record has left the list, so its change must not reach the views any more.
        bea->name = "gone";
        QCOMPARE(rows.size(), 1);
        QVERIFY(!list.find([](const Person &person) { return person.name() == "gone"; }));
        list.replace(0, bea);
        QCOMPARE(names(list), (QStringList{"gone", "Ann"}));
        list.clear();
        QVERIFY(list.isEmpty());
    }

    void removesInRuns() {
        ObservableList<Person> list;
        QSignalSpy removals(&list, &QAbstractItemModel::rowsRemoved);
        for (const char *name : {"a", "b", "C", "D", "e", "F"})
            list.append(std::make_shared<Person>(name));
        list.removeIf([](const Person &person) { return person.name().isUpper(); });
        QCOMPARE(names(list), (QStringList{"a", "b", "e"}));
        // Neighbours go together: C and D are one removal, and F is the other.
        QCOMPARE(removals.size(), 2);
        list.removeIf([](const Person &) { return true; });
        QVERIFY(list.isEmpty());
    }

    // Each change has its price in the views, also for a single record among thousands.
    void arrangesWithFewChanges_data() {
        // Each row starts from the list abcde. The number is that of the listChanged signals, so a
        // run that is handled at once counts as one.
        QTest::addColumn<QString>("wanted");
        QTest::addColumn<int>("changes");
        QTest::newRow("the last to the front") << "eabcd" << 1;
        QTest::newRow("the first to the end") << "bcdea" << 2;
        // b and c stand side by side, so a single change removes both.
        QTest::newRow("some have gone") << "ade" << 1;
        QTest::newRow("all the other way round") << "edcba" << 5;
        QTest::newRow("none") << "" << 1;
    }
    void arrangesWithFewChanges() {
        QFETCH(QString, wanted);
        QHash<QChar, std::shared_ptr<Person>> people;
        ObservableList<Person> list;
        for (const QChar name : QString("abcde"))
            list.append(people[name] = std::make_shared<Person>(name));
        QSignalSpy changes(&list, &ObservableListBase::listChanged);
        QList<std::shared_ptr<Person>> items;
        for (const QChar name : wanted)
            items << people[name];
        list.arrange(items);
        QCOMPARE(names(list).join(""), wanted);
        QTEST(int(changes.size()), "changes");
    }

    void everyListAnnouncesAChange() {
        ObservableList<Person> list;
        QStringList heard;
        const auto note = [&](Record *record, const QString &) { heard += record->lineOfText(); };
        const auto ann = std::make_shared<Person>("Ann");
        const auto bea = std::make_shared<Person>("Bea");
        list.append({ann, bea});
        connect(&list, &ObservableListBase::recordChanged, this, note);
        {
            ObservableList<Person> other;
            other.append(ann);
            connect(&other, &ObservableListBase::recordChanged, this, note);
            ann->name = "A";
        }
        bea->name = "B";
        ann->name = "Ann";
        // Both lists announce the first change of Ann, which gives "A" twice. Once the inner list
        // is gone, each change is heard once.
        QCOMPARE(heard, (QStringList{"A", "A", "B", "Ann"}));
        // Two records change places. For a moment, one of them stands at both places.
        list.replace(0, bea);
        list.replace(1, ann);
        heard.clear();
        bea->name = "Bo";
        ann->name = "An";
        // Leaving one place must not end the watch on a record that still stands at another, and
        // no record may be watched twice.
        QCOMPARE(heard, (QStringList{"Bo", "An"}));
    }

    void aRecordCanBeRemovedByItsOwnChange() {
        ObservableList<Person> list;
        list.append(std::make_shared<Person>("Ann"));
        connect(&list, &ObservableListBase::recordChanged, this, [&] { list.clear(); });
        // A bare pointer, since a shared one would keep the record alive here. The list is its
        // only owner, and clear() lets go of it while its own assignment is still announcing.
        Person *ann = list.first().get();
        ann->name = "gone";
        QVERIFY(list.isEmpty());
    }
};

PALVANT_SUITE(RecordTest)
#include "RecordTest.moc"
