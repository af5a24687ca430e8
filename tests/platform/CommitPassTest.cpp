#include "platform/widgets/CommitPass.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

struct Marked : QWidget {
    Marked(QString name, QStringList &log, QWidget *parent = nullptr)
        : QWidget(parent), commit(this, [this, name, &log] {
              log.append(name);
              if (const auto call = also)
                  call();
          }) {}

    std::function<void()> also;
    CommitPass commit;
};

} // namespace

class CommitPassTest : public QObject {
    Q_OBJECT

    QStringList log;

private slots:
    void init() { log.clear(); }

    void appliesOnceAndParentsFirst() {
        Marked child("child", log);
        Marked parent("parent", log);
        child.commit.mark();
        parent.commit.mark();
        child.commit.mark();
        child.setParent(&parent);
        QVERIFY(log.isEmpty());
        QCoreApplication::processEvents();
        QCOMPARE(log, QStringList({"parent", "child"}));
        QCoreApplication::processEvents();
        QCOMPARE(log.size(), 2);
        child.setParent(nullptr);
    }

    void marksDuringThePass() {
        Marked parent("parent", log);
        auto *child = new Marked("child", log, &parent);
        auto *grandchild = new Marked("grandchild", log, child);
        child->also = [&] {
            child->also = nullptr;
            parent.commit.mark();
            child->commit.mark();
            grandchild->commit.mark();
        };
        child->commit.mark();
        CommitPass::validateNow();
        QCOMPARE(log, QStringList({"child", "grandchild", "parent", "child"}));
    }

    void endlessMarksDoNotStopTheProgram() {
        Marked view("view", log);
        view.also = [&] { view.commit.mark(); };
        view.commit.mark();
        CommitPass::validateNow();
        QVERIFY(!log.isEmpty());
        log.clear();
        QTRY_VERIFY(!log.isEmpty());
        view.also = nullptr;
    }

    void aViewMayBeDeletedInThePass() {
        auto *brother = new Marked("brother", log);
        auto *view = new Marked("view", log);
        view->also = [&] {
            delete brother;
            delete view;
        };
        view->commit.mark();
        brother->commit.mark();
        whenCreated(brother, [&] { log.append("created"); });
        QCoreApplication::processEvents();
        QCOMPARE(log, QStringList{"view"});
    }

    void oneViewThatThrowsDoesNotStopTheOthers() {
        Marked fails("fails", log);
        Marked works("works", log);
        fails.also = [] { throw std::runtime_error("failed"); };
        fails.commit.mark();
        works.commit.mark();
        QVERIFY_THROWS_EXCEPTION(std::runtime_error, CommitPass::validateNow());
        QTRY_COMPARE(log, QStringList({"fails", "works"}));
    }

    void measuringInsideAPass() {
        Marked parent("parent", log);
        auto *child = new Marked("child", log, &parent);
        parent.also = [&] {
            child->commit.mark();
            parent.commit.mark();
            CommitPass::validateNow();
            log.append("measured");
            parent.also = nullptr;
        };
        parent.commit.mark();
        CommitPass::validateNow();
        QCOMPARE(log, QStringList({"parent", "child", "measured", "parent"}));
    }

    void completeOneEventLater() {
        Marked parent("parent", log);
        Marked *late = nullptr;
        whenCreated(&parent, [&] {
            log.append("parent complete");
            late = new Marked("late", log, &parent);
            whenCreated(late, [&] { log.append("late complete"); });
            late->commit.mark();
        });
        auto *child = new Marked("child", log, &parent);
        whenCreated(child, [&] { log.append("child complete"); });
        parent.commit.mark();
        CommitPass::validateNow();
        QCOMPARE(log, QStringList{"parent"});
        QCoreApplication::sendPostedEvents();
        QTRY_COMPARE(log,
                     QStringList({"parent", "child complete", "parent complete", "late", "late complete"}));
    }
};

PALVANT_SUITE(CommitPassTest)
#include "CommitPassTest.moc"
