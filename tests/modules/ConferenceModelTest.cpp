#include "modules/conference/ConferenceModel.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/userslist/UsersListModule.h"
#include "support/Suite.h"

using namespace palvant;
using namespace palvant::conference;

namespace {

// Makes places from a text: "1:ann 2:" means a place where Ann broadcasts, and a free place.
std::vector<TranslationPointer> places(const QString &text) {
    std::vector<TranslationPointer> all;
    for (const QString &place : text.split(' ', Qt::SkipEmptyParts)) {
        all.push_back(std::make_shared<TranslationVO>());
        all.back()->streamId = place.section(':', 0, 0);
        all.back()->userId = place.section(':', 1);
    }
    return all;
}

QString textOf(const ConferenceModel &model) {
    QStringList all;
    for (const TranslationPointer &place : model.translationWindowsList)
        all.append(place->streamId + ":" + place->userId);
    return all.join(' ');
}

} // namespace

class ConferenceModelTest final : public QObject {
    Q_OBJECT

private slots:
    void placesFollowTheServer() {
        ConferenceModel model;
        const auto setAll = [&](const QString &text) {
            const auto fresh = places(text);
            model.removeExcessWindows(fresh);
            model.addWindows(fresh);
        };
        setAll("1:ann 2: 3:bea");
        QVERIFY(model.initialized());
        model.getWindowById("3")->volume = 10;
        setAll("3:bea 4:cid");
        QCOMPARE(textOf(model), "3:bea 4:cid");
        QCOMPARE(model.getWindowById("3")->volume(), 85);

        model.getWindowById("3")->volume = 10;
        model.updateWindows(places("3:dan 9:ann"));
        QCOMPARE(model.getWindowById("3")->volume(), 10);
        model.addWindows(places("5:"));
        model.swapWindows(0, 2);
        QCOMPARE(textOf(model), "5: 4:cid 3:dan");
        model.swapWindows(2, 1);
        QCOMPARE(model.getAllCurrentStreams(), QStringList({"stream$", "stream$dan", "stream$cid"}));
        model.clearModel();
        QVERIFY(model.translationWindowsList.isEmpty());
    }

    void onePlaceIsMovedUp() {
        ConferenceModel model;
        model.addWindows(places("1:ann 2: 3:bea"));
        for (const QString id : {"1", "3", "3"}) {
            model.setSettings(ConferenceModel::MOVED_UP, id);
            QCOMPARE(model.selectedOT(), id);
            QVERIFY(model.getWindowById(id)->movedUp());
        }
        model.setSettings("other", "1");
        QCOMPARE(model.selectedOT(), "3");
        model.setSettings(ConferenceModel::MOVED_UP, "9");
        QCOMPARE(model.selectedOT(), "");
    }

    void presenceEndsWithTheOwnPlaceThePostModerationOrTheRoom() {
        m_personalData.model()->userId = "ann";
        ConferenceModel model;
        model.addWindows(places("1:ann 2:bea"));
        model.presence = true;
        model.removeWindows(places("2:bea 9:ann"));
        QVERIFY(model.presence());
        model.removeWindows(places("1:ann"));
        QVERIFY(!model.presence());

        model.presence = true;
        model.settings.moderation = ConferenceSettings::PREMODERATION;
        QVERIFY(!model.presence());
        model.presence = true;
        model.settings.moderation = ConferenceSettings::POSTMODERATION;
        QVERIFY(model.presence());
        model.clearModel();
        QVERIFY(!model.presence());
    }

    void aPlaceHasTheNameOfItsParticipant() {
        auto ann = std::make_shared<userslist::UserVO>();
        ann->id = "ann";
        ann->name = "Ann";
        m_usersList.model()->updateUsers({ann});
        const TranslationPointer place = places("1:ann").front();
        QCOMPARE(place->name(), "Ann");
        ann->name = "Anna";
        QCOMPARE(place->name(), "Anna");
        place->userId = "nobody";
        ann->name = "Ann";
        QCOMPARE(place->name(), "");
    }

    void portalsCompleteTheAddressesOfPictures_data() {
        QTest::addColumn<QString>("portal");
        QTest::addColumn<QString>("address");
        QTest::addColumn<QString>("expected");
        QTest::newRow("joined as they are") << "http://portal/"
                                            << "/ann.png"
                                            << "http://portal//ann.png";
        QTest::newRow("no picture") << "http://portal/"
                                    << ""
                                    << "http://portal/";
        QTest::newRow("complete") << "http://portal/"
                                  << "https://other/ann.png"
                                  << "https://other/ann.png";
        QTest::newRow("no protocol is that long") << "http://portal/"
                                                  << "protocols://"
                                                  << "http://portal/protocols://";
        QTest::newRow("no portal") << ""
                                   << "/ann.png"
                                   << "/ann.png";
    }
    void portalsCompleteTheAddressesOfPictures() {
        QFETCH(QString, portal);
        QFETCH(QString, address);
        ConferenceModel().setParams({{"portalAddress", portal}});
        userslist::UserVO user;
        user.image = address;
        QTEST(user.image(), "expected");
    }

private:
    personaldata::PersonalDataModule m_personalData;
    userslist::UsersListModule m_usersList{std::make_shared<userslist::UsersListModel>()};
};

PALVANT_SUITE(ConferenceModelTest)
#include "ConferenceModelTest.moc"
