#include "modules/permissions/AccessRules.h"
#include "core/connection/NetConnectionManager.h"
#include "modules/permissions/PermissionsModule.h"
#include "support/Input.h"
#include "support/Suite.h"

#include <QMenu>

using namespace palvant;
using namespace palvant::permissions;

namespace {

struct Room final : BasicModel {
    Field<bool> isOpen{this, "isOpen"};
};

// Lets the server send rights: "chatWritePerm shareDrawing!" gives the first and takes the second one.
void tell(const QString &rights) {
    QVariantList values{int(rights.split(' ').size())};
    for (const QString &right : rights.split(' '))
        values << QString(right).remove('!') << !right.endsWith('!') << "";
    NetConnectionManager::getInstance().clientCall("permissions", "updateOwnPermissions", {QVariant(values)});
}

} // namespace

class AccessRulesTest final : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_module = std::make_unique<PermissionsModule>(std::make_shared<PermissionsModel>());
        m_module->init({});
        m_room = std::make_unique<Room>();
    }
    void cleanup() { m_module.reset(); }

    void joinsRightsAndFlags() {
        QStringList all, any;
        const auto note = [](QStringList &answers) {
            return [&answers](bool isAllowed) { answers.append(isAllowed ? "yes" : "no"); };
        };
        QObject view;
        follow(&view, {PermissionVO::CHAT_WRITE, m_room->isOpen}, note(all));
        follow(&view, anyOf({PermissionVO::CHAT_WRITE, m_room->isOpen}), note(any));
        const auto answers = [&] { return all.join(' ') + ", " + any.join(' '); };
        QCOMPARE(answers(), "no, no");
        tell(PermissionVO::CHAT_WRITE);
        QCOMPARE(answers(), "no, no yes");
        m_room->isOpen = true;
        tell(PermissionVO::CHAT_WRITE);
        QCOMPARE(answers(), "no yes, no yes");
        tell(PermissionVO::CHAT_WRITE + "!");
        QCOMPARE(answers(), "no yes no, no yes");
        m_room.reset();
        tell(PermissionVO::CHAT_WRITE);
        QCOMPARE(answers(), "no yes no, no yes");
        m_module->uninit();
        QCOMPARE(answers(), "no yes no, no yes no");
    }

    void followsTheRecordThatCounts() {
        ObservableList<PermissionVO> &own = m_module->model()->ownPermissionList;
        const auto before = std::vector(own.begin(), own.end());
        QWidget view;
        view.hide();
        follow(&view, {QString("fly")}, &QWidget::setEnabled);
        QVERIFY(!view.isEnabled());
        const auto fly = std::make_shared<PermissionVO>("fly", true);
        own.append(fly);
        QVERIFY(view.isEnabled());
        own.assign(before);
        QVERIFY(!view.isEnabled());
        own.assign({std::make_shared<PermissionVO>("fly")});
        fly->value = true;
        QVERIFY(!view.isEnabled());
        own.first()->value = true;
        QVERIFY(view.isEnabled());
    }

    void aReceiverMayEndWhileItIsTold() {
        auto *first = new QObject;
        auto *second = new QObject;
        QStringList told;
        follow(first, {PermissionVO::SHARE_DRAWING}, [&, text = QString("first")](bool isAllowed) {
            if (isAllowed) {
                delete first;
                delete second;
                told.append(text);
            }
        });
        follow(second, {PermissionVO::SHARE_DRAWING}, [&](bool isAllowed) {
            if (isAllowed)
                told.append("second");
        });
        tell(PermissionVO::SHARE_DRAWING);
        tell(PermissionVO::SHARE_DRAWING + "!");
        tell(PermissionVO::SHARE_DRAWING);
        QCOMPARE(told, QStringList("first"));
        // A receiver can also delete itself in the first call, within follow().
        auto *third = new QObject;
        follow(third, {PermissionVO::SHARE_DRAWING}, [&](bool) { delete third; });
        tell(PermissionVO::SHARE_DRAWING + "!");
    }

    void aViewJoinsItsOwnReasons() {
        QWidget view;
        auto *board = new QWidget(&view);
        bool isBoardChosen = false, mayDraw = false;
        const auto showBoard = [&] { board->setVisible(isBoardChosen && mayDraw); };
        follow(board, {PermissionVO::SHARE_DRAWING}, [&](bool isAllowed) {
            mayDraw = isAllowed;
            showBoard();
        });
        test::show(view);
        tell(PermissionVO::SHARE_DRAWING);
        QVERIFY(!board->isVisible());
        isBoardChosen = true;
        showBoard();
        QVERIFY(board->isVisible());
        tell(PermissionVO::SHARE_DRAWING + "!");
        QVERIFY(!board->isVisible());
    }

    void aControlWaitsForItsView_data() {
        QTest::addColumn<bool>("isViewShown");
        QTest::addColumn<bool>("isLaidOut");
        QTest::addColumn<bool>("isWithdrawn");
        for (const bool isViewShown : {false, true}) {
            for (const bool isLaidOut : {false, true}) {
                for (const bool isWithdrawn : {false, true})
                    QTest::addRow("%s view, %s, %s", isViewShown ? "shown" : "new",
                                  isLaidOut ? "laid out" : "placed", isWithdrawn ? "withdrawn" : "allowed")
                        << isViewShown << isLaidOut << isWithdrawn;
            }
        }
    }
    void aControlWaitsForItsView() {
        QFETCH(bool, isViewShown);
        QFETCH(bool, isLaidOut);
        QFETCH(bool, isWithdrawn);
        QWidget view;
        QVBoxLayout layout(&view);
        if (isViewShown)
            test::show(view);
        auto *control = new QWidget;
        allow(control, {PermissionVO::CHAT_MODERATION});
        tell(PermissionVO::CHAT_MODERATION);
        QVERIFY(!control->isVisible());
        if (isWithdrawn)
            tell(PermissionVO::CHAT_MODERATION + "!");

        if (isLaidOut)
            layout.addWidget(control);
        else
            control->setParent(&view);
        if (!isViewShown)
            test::show(view);
        QTRY_COMPARE(control->isVisible(), !isWithdrawn);
        tell(PermissionVO::CHAT_MODERATION + "!");
        QVERIFY(control->isHidden() && !control->isVisible());
        tell(PermissionVO::CHAT_MODERATION);
        QVERIFY(control->isVisible());

        control->setParent(nullptr);
        QCoreApplication::processEvents();
        QVERIFY(!control->isVisible());
        delete control;
    }

    void aWithdrawnEntryClosesItsMenu() {
        QWidget window;
        test::show(window);
        QMenu menu(&window);
        QMenu *moderation = menu.addMenu("Moderation");
        QMenu *colours = moderation->addMenu("Colours");
        colours->addAction("Red");
        menu.addAction("Copy");
        allow(moderation->menuAction(), {PermissionVO::CHAT_MODERATION});
        QVERIFY(!moderation->menuAction()->isVisible());
        tell(PermissionVO::CHAT_MODERATION);
        menu.popup(window.pos());
        for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Right, Qt::Key_Right})
            QTest::keyClick(QApplication::activePopupWidget(), key);
        QTRY_VERIFY(colours->isVisible());
        tell(PermissionVO::CHAT_MODERATION + "!");
        QVERIFY(!colours->isVisible() && !moderation->isVisible());
        QVERIFY(menu.isVisible() && !moderation->menuAction()->isVisible());
        QCOMPARE(QApplication::activePopupWidget(), &menu);

        QMenu last(&window);
        allow(last.addAction("Ban"), {PermissionVO::CHAT_MODERATION});
        last.addSeparator();
        tell(PermissionVO::CHAT_MODERATION);
        last.popup(window.pos());
        tell(PermissionVO::CHAT_MODERATION + "!");
        QVERIFY(!last.isVisible());
    }

private:
    std::unique_ptr<PermissionsModule> m_module;
    std::unique_ptr<Room> m_room;
};

PALVANT_SUITE(AccessRulesTest)
#include "AccessRulesTest.moc"
