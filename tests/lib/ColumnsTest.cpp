#include "lib/records/Columns.h"
#include "support/Suite.h"

#include <QAbstractItemModelTester>

using namespace palvant;

namespace {

class Person : public Record {
public:
    Person(const QString &name, int age) {
        this->name = name;
        this->age = age;
    }
    Field<QString> name{this, "name"};
    Field<int> age{this, "age"};
};

} // namespace

class ColumnsTest : public QObject {
    Q_OBJECT

    ObservableList<Person> people;
    std::unique_ptr<Columns<Person>> columns;

    QString shown() const {
        QStringList names;
        for (int row = 0; row < columns->rowCount(); ++row)
            names << columns->index(row, 0).data().toString();
        return names.join(' ');
    }

private slots:
    void init() {
        people.assign({std::make_shared<Person>("clara", 9), std::make_shared<Person>("Anna", 10),
                       std::make_shared<Person>("Boris", 100)});
        columns = std::make_unique<Columns<Person>>(people);
        columns->add("Name", [](const Person &person) { return person.name(); });
        columns->add(
            "Age", [](const Person &person) { return QString("%1 years").arg(person.age()); },
            [](const Person &person) { return person.age(); });
    }

    void sortsAndFilters() {
        const QAbstractItemModelTester tester(columns.get());
        QCOMPARE(shown(), "clara Anna Boris");
        QCOMPARE(columns->headerData(1, Qt::Horizontal, Qt::DisplayRole), "Age");
        QVERIFY(!columns->data({}, Qt::DisplayRole).isValid()); // what Ctrl+C asks for when no row is current
        columns->sort(0);
        QCOMPARE(shown(), "Anna Boris clara");
        columns->sort(1, Qt::DescendingOrder);
        QCOMPARE(shown(), "Boris Anna clara");
        QCOMPARE(columns->index(0, 1).data(), "100 years");
        columns->setFilter([](const Person &person) { return person.age() < 100; });
        QCOMPARE(shown(), "Anna clara");
        QCOMPARE(columns->at(columns->index(1, 1)), people.at(0));
        people.append(std::make_shared<Person>("Denis", 50));
        people.append(std::make_shared<Person>("Elena", 500));
        QCOMPARE(shown(), "Denis Anna clara");
        people.remove(people.at(1));
        people.move(0, 2);
        QCOMPARE(shown(), "Denis clara");
        people.clear();
        QCOMPARE(shown(), "");
    }

    // When a list of participants is brought up to date, thousands of records can change at once.
    void tellsChangesTogetherAndForTheWholeRow() {
        columns->sort(0);
        QSignalSpy changed(columns.get(), &QAbstractItemModel::dataChanged);
        for (const auto &person : people)
            person->age = person->age() + 1;
        people.at(0)->name = "Aaron";
        people.removeAt(2);
        QCOMPARE(shown(), "Aaron Anna");
        people.at(1)->age = 3;
        QTRY_COMPARE(columns->index(1, 1).data(), "3 years");
        QVERIFY(changed.size() <= 4);
        QCOMPARE(changed.last()[0].toModelIndex().column(), 0);
        QCOMPARE(changed.last()[1].toModelIndex().column(), 1);
    }

    // One call of the server changes a participant, and the next one removes another.
    void sortsRightAfterAChangeAndADeparture() {
        columns->sort(0);
        people.at(0)->name = "Bella";
        people.removeAt(1);
        columns->sort(0, Qt::DescendingOrder);
        QCOMPARE(shown(), "Boris Bella");
    }

    // One notice tells it, and the mark of somebody who leaves goes to the next one who is shown.
    void crowdLeavesAtOnce() {
        std::vector<std::shared_ptr<Person>> crowd;
        for (int i = 0; i < 300; ++i)
            crowd.push_back(std::make_shared<Person>(QString::number(999 - i), i));
        people.assign(crowd);
        columns->sort(0);
        const QAbstractItemModelTester tester(columns.get());
        const QPersistentModelIndex stays = columns->index(202, 1), leaves = columns->index(101, 0),
                                    last = columns->index(299, 0), one = columns->index(104, 0),
                                    another = columns->index(105, 0);
        QSignalSpy removed(columns.get(), &QAbstractItemModel::rowsRemoved);
        QSignalSpy laidOut(columns.get(), &QAbstractItemModel::layoutChanged);
        people.removeCrowd([](const Person &person) { return person.age() % 3 != 1; });
        QCOMPARE(columns->rowCount(), 100);
        QCOMPARE(removed.size(), 0);
        QCOMPARE(laidOut.size(), 1);
        QCOMPARE(columns->index(0, 0).data(), "701");
        QCOMPARE(columns->index(99, 0).data(), "998");
        QCOMPARE(stays.data(), "97 years");
        QCOMPARE(leaves.data(), "803");
        QCOMPARE(last.data(), "998");
        QVERIFY(one.isValid() != another.isValid()); // both have the same next one
    }

    void outlivesItsList() {
        auto list = std::make_unique<ObservableList<Person>>();
        list->append(std::make_shared<Person>("Anna", 10));
        Columns<Person> one(*list);
        one.add("Name", [](const Person &person) { return person.name(); });
        QCOMPARE(one.rowCount(), 1);
        list.reset();
        QCOMPARE(one.rowCount(), 0);
    }
};

PALVANT_SUITE(ColumnsTest)
#include "ColumnsTest.moc"
