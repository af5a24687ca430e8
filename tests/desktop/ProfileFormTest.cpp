#include "Meeting.h"
#include "desktop/personaldata/PersonalDataForm.h"
#include "desktop/personaldata/PhotoItem.h"
#include "desktop/personaldata/UserInfo.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "platform/widgets/Label.h"
#include "support/Suite.h"

using namespace palvant;
using desktop::PhotoItem;
using test::Meeting;

class ProfileFormTest final : public QObject {
    Q_OBJECT

private slots:
    void beforeTheRoom() {
        Meeting meeting;
        test::User &user = meeting.program.user;
        meeting.room.personalData.wantsProfile = true;
        QVERIFY(user.enter("Name", "Anna"));
        QVERIFY(user.find("Speaker") && !user.find("Town") && !user.find("Cancel"));
        QVERIFY(user.press("Русский"));
        QTRY_VERIFY(user.find("Имя"));
        QVERIFY(user.press("English"));
        QTRY_VERIFY(user.find("Name"));
        QVERIFY(user.press("Save"));
        QTRY_VERIFY(user.sees("Not all required fields filled in!"));
        QTRY_COMPARE(QApplication::focusWidget(), user.find("Name"));
        QVERIFY(meeting.room.commands().filter("setPersonalData").isEmpty());
        QVERIFY(user.enter("Name", "Anna"));
        QVERIFY(user.press("Speaker"));
        test::type(&meeting.program.window(), Qt::Key_Tab);
        QVERIFY(user.press("Save"));
        QVERIFY(meeting.program.waitForRoom());
        QCOMPARE(meeting.own().name, "Anna");
        QCOMPARE(meeting.own().role, "3");
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    void inItsWindow() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::User &user = meeting.program.user;
        PVAPI::showMyProfile();
        QVERIFY(user.enter("Name", "Anna"));
        QVERIFY(!user.find("Speaker") && !user.find("English"));
        test::type(&meeting.program.window(), Qt::Key_Return);
        QTRY_COMPARE(meeting.own().name, "Anna");
        QTRY_VERIFY(!user.find("Name"));
        PVAPI::showMyProfile();
        meeting.room.usersList.add({.id = "bob", .name = "Bob"});
        QVERIFY(user.enter("Name", "Bob") && user.press("Save"));
        QTRY_VERIFY(user.sees("Somebody here has this name"));
        QTRY_COMPARE(QApplication::focusWidget(), user.find("Name"));
        QVERIFY(user.enter("Name", "Berta"));
        QVERIFY(user.press("Cancel"));
        QTRY_VERIFY(!user.find("Name"));
        QCOMPARE(meeting.own().name, "Anna");
    }

    void ofSomebodyElse() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.usersList.add({.id = "ann", .name = "Ann"});
        PVAPI::showUserInfo("ann", "info");
        test::User &user = meeting.program.user;
        QTRY_VERIFY(user.sees("Participant profile"));
        QStringList lines;
        for (const Label *label :
             meeting.program.window().findChild<desktop::UserInfo *>()->findChildren<Label *>()) {
            if (label->isVisible())
                lines << label->text();
        }
        QVERIFY2(lines.join('|').endsWith("Name|Ann"), qPrintable(lines.join('|')));
        QVERIFY(!user.find("Name") && !user.find("Save") && !user.find("From a file"));
        PVAPI::personalDataSetLocale(FlexLocalizer::instance().getLocaleByIDName("ru"), true);
        QTRY_VERIFY(user.sees("Профиль участника"));
        PVAPI::personalDataSetLocale(FlexLocalizer::instance().getLocaleByIDName("en"), true);
        QTRY_VERIFY(user.sees("Participant profile"));
    }

    void thePicture() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        PVAPI::showMyProfile();
        QVERIFY(meeting.program.user.enter("Name", "Anna"));
        auto *photo = meeting.program.window().findChild<PhotoItem *>();
        const auto &bytes = photo->dataValue->fieldValue;
        QVERIFY(meeting.press("No picture"));
        QVERIFY(!bytes()); // the participant has no picture, so nothing has changed

        const auto choose = [&](qsizetype size) {
            QByteArray file = PhotoItem::getDefaultAvatarData();
            file.append(size - file.size(), ' ');
            QFile picture(meeting.program.storage.filePath("picture.png"));
            QVERIFY(picture.open(QFile::WriteOnly));
            picture.write(file);
            picture.close();
            photo->usePicture(picture.fileName());
        };
        choose(PhotoItem::MAX_SIZE + 1);
        QVERIFY(meeting.program.user.sees("The largest size is 200 KB"));
        QVERIFY(meeting.press("OK"));
        QVERIFY(!bytes());
        choose(PhotoItem::MAX_SIZE);
        QCOMPARE(bytes()->size(), PhotoItem::MAX_SIZE);

        meeting.room.call("personalData", "setValidationResult",
                          {QVariant(QVariantList{1, "photo", "Too dark"})});
        QTRY_VERIFY(meeting.program.user.sees("Too dark"));

        QVERIFY(meeting.press("From the camera"));
        QTRY_VERIFY(meeting.press("Take the picture") && bytes()->size() != PhotoItem::MAX_SIZE);
        const QImage snapshot = QImage::fromData(*bytes());
        QCOMPARE(snapshot.height(), 120);
        QVERIFY(meeting.press("Save"));
        QTRY_COMPARE(meeting.own().image, "photos/guest1");
        QCOMPARE(meeting.room.portal.files["/photos/guest1"].body, *bytes());
        QCOMPARE(meeting.room.complaints(), QStringList());
    }
};

PALVANT_SUITE(ProfileFormTest)
#include "ProfileFormTest.moc"
