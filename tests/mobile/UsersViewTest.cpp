#include "mobile/userslist/UsersView.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Theme.h"
#include "room/Pictures.h"
#include "support/Input.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QListView>

using namespace palvant;
using namespace palvant::userslist;

class UsersViewTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void init() {
        m_model.clearModel();
        m_personalData.model()->userId = "0";
        m_view = std::make_unique<mobile::UsersView>();
        m_list = m_view->findChild<QListView *>();
        test::show(*m_view);
    }

    void rowsSayWhoAndWhat() {
        add(2);
        const UserPointer user = m_model.users.at(1);
        user->name = "Ann <b>";
        user->hand = true;
        user->audioStatus = UserVO::ON;
        QAccessibleInterface *list = QAccessible::queryAccessibleInterface(m_list);
        QCOMPARE(list->childCount(), 2);
        QCOMPARE(list->child(1)->text(QAccessible::Name), "Ann <b>");
        QCOMPARE(list->child(1)->text(QAccessible::Description), "Hand raised, Microphone on");
    }

    void eachStateShowsAtOnce_data() {
        QTest::addColumn<QString>("field");
        QTest::addColumn<QVariant>("value");
        QTest::addColumn<QColor>("color");
        QTest::newRow("microphone") << "audioStatus" << QVariant(UserVO::ON) << theme::accent;
        QTest::newRow("camera") << "videoStatus" << QVariant(UserVO::ON) << theme::accent;
        QTest::newRow("desktop") << "desktopStatus" << QVariant(UserVO::ON) << theme::accent;
        QTest::newRow("hand") << "hand" << QVariant(true) << theme::accent;
        QTest::newRow("emotion") << "emotions" << QVariant(UserVO::AGREE) << theme::text;
        QTest::newRow("role") << "role" << QVariant("host") << QColor(Qt::red);
        QTest::newRow("oneself") << "id" << QVariant("0") << theme::accent;
    }
    void eachStateShowsAtOnce() {
        QFETCH(QString, field);
        QFETCH(QVariant, value);
        QFETCH(QColor, color);
        auto host = std::make_shared<permissions::RoleVO>();
        host->id = "host";
        host->ico = room::badge("red");
        m_permissions.model()->updateRoles({host});
        auto user = std::make_shared<UserVO>();
        user->id = "7";
        user->name = field == "id" ? "WWW" : "";
        m_model.updateUsers({user});
        QTRY_COMPARE(colored(color), 0);
        const QVariant before = user->field(field)->toVariant();
        user->field(field)->setVariant(value);
        QTRY_VERIFY(colored(color) > 10);
        user->field(field)->setVariant(before);
        QTRY_COMPARE(colored(color), 0);
    }

    void aRoleTakesItsNewPicture() {
        auto user = std::make_shared<UserVO>();
        user->id = "7";
        user->name = "WWW";
        user->role = "late";
        m_model.updateUsers({user});
        QTRY_VERIFY(colored(theme::text) > 10);
        auto role = std::make_shared<permissions::RoleVO>();
        role->id = "late";
        role->ico = room::badge("blue");
        m_permissions.model()->updateRoles({role});
        QTRY_VERIFY(colored(Qt::blue) > 10);
        role->ico = room::badge("red");
        QTRY_COMPARE(colored(Qt::blue), 0);
    }

    void columnsFillTheWidth() {
        add(6);
        for (int width = 200; width < 1000; width += 7) {
            m_view->resize(width, 360);
            QCoreApplication::processEvents();
            int right = 0;
            for (int row = 0; row < 6; ++row)
                right = std::max(right, m_list->visualRect(m_model.users.index(row)).right());
            QVERIFY2(right > m_list->width() - 20 && right < m_list->width(),
                     qPrintable(QString::number(width)));
        }
    }

    void whoReadsTheListKeepsTheirPlace() {
        add(300);
        m_list->scrollTo(m_model.users.index(150), QAbstractItemView::PositionAtTop);
        const int place = m_list->verticalScrollBar()->value();
        QVERIFY(place > 0);
        add(50);
        m_model.users.at(150)->hand = true;
        m_model.deleteUsers({"299", "298"});
        QCoreApplication::processEvents();
        QCOMPARE(m_list->verticalScrollBar()->value(), place);
        // Participants above the visible part of the list leave.
        const QPersistentModelIndex read = m_list->indexAt({0, 0});
        for (int i = 0; i < 9; ++i) {
            m_model.deleteUsers({QString::number(10 * i)});
            QCoreApplication::processEvents();
            QCOMPARE(m_list->visualRect(read).top(), 0);
        }
        QVERIFY(m_list->indexAt({0, 0}).row() > read.row() - 3);
    }

private:
    void add(int count) {
        std::vector<UserPointer> all;
        for (int i = 0; i < count; ++i) {
            all.push_back(std::make_shared<UserVO>());
            all.back()->id = QString::number(m_model.users.size() + i);
            all.back()->name = "Guest " + all.back()->id;
        }
        m_model.updateUsers(all);
    }
    // Counts pixels on the screen itself: QWidget::grab() would draw the list again.
    int colored(const QColor &color) const {
        const QRect place = m_list->geometry();
        const QImage image =
            m_view->screen()
                ->grabWindow(m_view->winId(), place.x(), place.y(), place.width(), place.height())
                .toImage();
        int found = 0;
        for (int y = 0; y < image.height(); ++y) {
            for (int x = 0; x < image.width(); ++x)
                found += image.pixelColor(x, y) == color;
        }
        return found;
    }

    personaldata::PersonalDataModule m_personalData;
    UsersListModule m_usersList{std::make_shared<UsersListModel>()};
    permissions::PermissionsModule m_permissions{std::make_shared<permissions::PermissionsModel>()};
    UsersListModel &m_model = *m_usersList.model();
    std::unique_ptr<mobile::UsersView> m_view;
    QListView *m_list = nullptr;
};

PALVANT_SUITE(UsersViewTest)
#include "UsersViewTest.moc"
