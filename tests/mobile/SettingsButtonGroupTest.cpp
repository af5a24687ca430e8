#include "mobile/SettingsButtonGroup.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/phone/Navigator.h"
#include "support/Input.h"
#include "support/Phone.h"
#include "support/Suite.h"

using namespace palvant;

class SettingsButtonGroupTest : public QObject {
    Q_OBJECT

private slots:
    void opensTheMenuAndGivesWayToTheKeyboard() {
        test::Phone phone;
        Navigator navigator;
        PopUpLayer layer(&navigator);
        test::show(navigator);
        auto *view = new View;
        view->addAction("Settings");
        auto *group = new mobile::SettingsButtonGroup;
        (new QVBoxLayout(view))->addWidget(group);
        bool created = false;
        whenCreated(group, [&] { created = true; });
        navigator.pushView(view);
        QTRY_VERIFY(created);

        phone.showKeyboard(150);
        QVERIFY(!group->isVisible());
        phone.hideKeyboard();
        QVERIFY(group->isVisible());
        group->click();
        QVERIFY(navigator.isViewMenuOpen());
    }
};

PALVANT_SUITE(SettingsButtonGroupTest)
#include "SettingsButtonGroupTest.moc"
