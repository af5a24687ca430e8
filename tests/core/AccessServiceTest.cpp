#include "core/access/AccessService.h"
#include "core/access/ExtendedAccessStrategy.h"
#include "core/access/ITriggerable.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

class Right final : public Record {
public:
    Field<bool> value{this, "value", false, Announce::EveryWrite};
    Field<QString> note{this, "note"};
};

class Switch final : public QWidget, public ITriggerable {
public:
    using QWidget::QWidget;

    void trigger(bool access) override {
        switched.append(access);
        if (!access && isClosing)
            AccessService::removeWatchers(window());
    }

    QList<bool> switched;
    bool isClosing = false;
};

void addRule(const QString &viewClass, const QString &id, const std::shared_ptr<Right> &right,
             const QStringList &fields = BasicAccessStrategy::SHOWN) {
    AccessService::addStrategy(
        viewClass, id, new ExtendedAccessStrategy({right}, ExtendedAccessStrategy::CONJUNCTION, fields));
}

template<class View = QWidget>
View *add(QWidget *parent, const QString &viewClass, const QString &id = {}) {
    auto *view = new View(parent);
    AccessService::stateClass(view, viewClass);
    view->setObjectName(id);
    return view;
}

} // namespace

class AccessServiceTest final : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_right = std::make_shared<Right>();
        m_other = std::make_shared<Right>();
    }

    void aRuleJoinsItsFlags_data() {
        QTest::addColumn<int>("operation");
        QTest::addColumn<QList<bool>>("expected");
        // With none, one and all of the flags, then without the first.
        QTest::newRow("all") << int(ExtendedAccessStrategy::CONJUNCTION) << QList{false, false, true, false};
        QTest::newRow("any") << int(ExtendedAccessStrategy::DISJUNCTION) << QList{false, true, true, true};
    }
    void aRuleJoinsItsFlags() {
        QFETCH(int, operation);
        QFETCH(QList<bool>, expected);
        ExtendedAccessStrategy rule({m_right, {m_other, {"value", "note"}}},
                                    ExtendedAccessStrategy::Operation(operation));
        QList<bool> values{rule.access()};
        m_right->value = true;
        values.append(rule.access());
        m_other->value = true;
        m_other->note = "yes";
        values.append(rule.access());
        m_right->value = false;
        values.append(rule.access());
        QCOMPARE(values, expected);
    }

    void theFirstKeyWithRulesCounts() {
        addRule("Item", {}, m_right);
        addRule("Item", "one", m_other);
        addRule("Base", "two", m_other);
        QWidget room;
        QWidget *byClass = add(&room, "Item", "one");
        QWidget *byBase = add(&room, "Base", "two");
        AccessService::stateClass(byBase, "Derived");
        QWidget *free = add(&room, "Base", "three");
        AccessService::setDisplayStrategy(&room);

        m_right->value = true;
        QVERIFY(!byClass->isHidden() && byBase->isHidden() && !free->isHidden());
        m_right->value = false;
        m_other->value = true;
        QVERIFY(byClass->isHidden() && !byBase->isHidden() && !free->isHidden());
    }

    void theLastChangeWins() {
        addRule("Item", {}, m_right);
        addRule("Item", {}, m_other, {"enabled", "visible"});
        QWidget view;
        QWidget *item = add(&view, "Item");
        AccessService::setDisplayStrategy(&view);
        m_other->value = true;
        QVERIFY(!item->isHidden() && item->isEnabled());
        m_right->value = true;
        m_right->value = false;
        QVERIFY(item->isHidden() && item->isEnabled());
    }

    void aRemovedViewIsNeverTouched() {
        addRule("Switch", {}, m_right, ExtendedAccessStrategy::TRIGER_FIELD_ONLY);
        addRule("Item", {}, m_right);
        QWidget view;
        auto *button = add<Switch>(&view, "Switch");
        AccessService::stateClass(button, "DerivedSwitch");
        QWidget *item = add(&view, "Item");
        auto *ended = add(&view, "Item");
        for (int round = 0; round < 5; ++round) {
            button->switched.clear();
            AccessService::setDisplayStrategy(&view);
            AccessService::setDisplayStrategy(&view);
            m_right->value = true;
            m_right->value = true;
            m_right->value = false;
            QCOMPARE(button->switched, QList({false, true, false}));
            delete std::exchange(ended, nullptr);

            AccessService::removeWatchers(&view);
            QVERIFY(!button->installed);
            m_right->value = true;
            QVERIFY(item->isHidden());
            QCOMPARE(button->switched.size(), 3);
            m_right->value = false;
        }
        AccessService::setDisplayStrategy(&view);
        m_right.reset();
        QVERIFY(AccessService::getStrategies("Item").isEmpty());
    }

    void aViewMayCloseWhileItIsBound() {
        addRule("Switch", {}, m_right);
        addRule("Item", {}, m_other);
        QWidget room;
        add<Switch>(&room, "Switch")->isClosing = true;
        QWidget *item = add(&room, "Item");
        AccessService::setDisplayStrategy(&room);
        QVERIFY(!item->isHidden());
    }

private:
    std::shared_ptr<Right> m_right;
    std::shared_ptr<Right> m_other;
};

PALVANT_SUITE(AccessServiceTest)
#include "AccessServiceTest.moc"
