#include "modules/personaldata/PersonalDataModel.h"
#include "modules/personaldata/views/FormItemsFactory.h"
#include "modules/personaldata/views/RolesItem.h"
#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/Theme.h"
#include "support/Input.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::personaldata;
using Type = ProfileFieldType;
using ValueType = ProfileFieldValueType;

namespace {

// The record of a field: what all fields have in common, and then the rest.
QVariantList field(const QString &type, const QString &name, const QVariantList &rest, bool visible = true,
                   bool enabled = true) {
    return QVariantList{type, name, name + ":", visible, enabled, true, "Help"} + rest;
}

const QVariantList ROLES{2, "1", "Guest & friend", "3", "Speaker", "vertical"};

std::shared_ptr<Profile> profileOf(const QList<QVariantList> &fields, const QList<QVariantList> &values) {
    QVariantList list;
    for (const auto &records : {fields, values}) {
        list.append(int(records.size()));
        for (const QVariantList &record : records)
            list.append(record);
    }
    return ParamsReader(list).readObject<Profile>();
}

template<class Input>
QList<Input *> inputsOf(const QWidget *form) {
    return form->findChildren<Input *>();
}

} // namespace

class ProfileTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        theme::apply();
        QVERIFY(test::installTexts());
    }

    void travelsUnchanged() {
        const QVariantList fields = field(Type::INPUT, "name", {"email", 60}) +
                                    field(Type::ENUM, "a", {1, "x", "X"}) + field(Type::COMBO, "b", {0}) +
                                    field(Type::RADIO, "c", {0, "horizontal"}) +
                                    field(Type::ROLES, "role", ROLES) + field(Type::PHOTO, "photo", {});
        const QVariantList values{ValueType::STRING, "name",          "Anna", ValueType::DATA,
                                  "photo",           QByteArray("x"), "more"};
        const QVariantList list = QVariantList{6} + fields + QVariantList{2} + values;
        ParamsReader in(list);
        const auto profile = in.readObject<Profile>();
        QCOMPARE(in.paramsList(), QVariantList{"more"});
        ParamsReader out;
        out.writeObject(*profile);
        QCOMPARE(out.paramsList() + QVariantList{"more"}, list);
    }

    void onlyWhatIsNewGoesBack_data() {
        QTest::addColumn<QString>("received");
        QTest::addColumn<QStringList>("typed");
        QTest::addColumn<QString>("text");
        QTest::addColumn<bool>("changed");
        QTest::newRow("untouched") << "Anna" << QStringList() << "Anna" << false;
        QTest::newRow("the same again") << "Anna" << QStringList{"Anna"} << "Anna" << false;
        QTest::newRow("first text") << "" << QStringList{"Anna"} << "Anna" << true;
        QTest::newRow("and back") << "Anna" << QStringList{"Ann", "Anna"} << "Anna" << true;
        QTest::newRow("a guest's name") << "[Guest 7]" << QStringList() << "" << true;
        QTest::newRow("typed brackets") << "Anna" << QStringList{"Anna [Riga]"} << "Anna [Riga]" << true;
    }
    void onlyWhatIsNewGoesBack() {
        QFETCH(QString, received);
        QFETCH(QStringList, typed);
        const auto profile = profileOf({}, {{ValueType::STRING, "name", received}});
        const auto value =
            std::dynamic_pointer_cast<StringProfileFieldValue>(profile->getValueByFieldName("name"));
        for (const QString &text : typed)
            value->fieldValue = text;
        QTEST(value->fieldValue(), "text");
        QTEST(value->changed(), "changed");
    }

    // Values that the participant can't edit are not sent: if the server objected, nobody could correct them.
    void whatNobodyCanPutRightIsNotSent() {
        const auto profile = profileOf({field(Type::INPUT, "hidden", {"", 0}, false),
                                        field(Type::INPUT, "fixed", {"", 0}, true, false),
                                        field(Type::COMBO, "town", {0}), field(Type::INPUT, "name", {"", 0})},
                                       {{ValueType::STRING, "hidden", "[Guest 7]"},
                                        {ValueType::STRING, "fixed", "[Guest 7]"},
                                        {ValueType::STRING, "town", "Riga [LV]"},
                                        {ValueType::STRING, "name", "[Guest 7]"},
                                        {ValueType::STRING, "unknown", "[Guest 7]"}});
        const auto changed = profile->changedValues();
        QCOMPARE(changed.size(), 1u);
        QCOMPARE(changed.front()->fieldName(), "name");
    }

    void aFormHasRowsForWhatCanBeFilledIn() {
        const auto profile = profileOf(
            {field(Type::COMBO, "town", {0}), field(Type::INPUT, "mail", {"email", 9}),
             field(Type::INPUT, "hidden", {"", 0}, false), field(Type::INPUT, "fixed", {"", 0}, true, false),
             field(Type::INPUT, "valueless", {"", 0}), field(Type::PHOTO, "photo", {})},
            {{ValueType::STRING, "town", ""},
             {ValueType::STRING, "mail", "anna"},
             {ValueType::STRING, "hidden", ""},
             {ValueType::STRING, "fixed", ""},
             {ValueType::DATA, "photo", QVariant()}});
        QWidget form;
        auto *column = new QVBoxLayout(&form);
        QList<Validator> validators;
        for (IFormItemView *item : FormItemsFactory::getFormItems(*profile)) {
            column->addWidget(item);
            if (const auto validator = item->validator())
                validators.append(*validator);
        }
        test::show(form);
        const auto inputs = inputsOf<QLineEdit>(&form);
        QCOMPARE(inputs.size(), 2);
        QVERIFY(inputs[0]->isEnabled() && !inputs[1]->isEnabled());

        // Only inputs that the participant can edit are checked.
        QCOMPARE(ValidateManager::validateAll(validators).size(), 1);
        QVERIFY(!errorOf(inputs[0]).isEmpty());
        test::tap(inputs[0]);
        QTest::keyClicks(inputs[0], "@b.cdefgh");
        const auto value = profile->getValueByFieldName("mail");
        QVERIFY(value->changed);
        QCOMPARE(dynamic_cast<StringProfileFieldValue &>(*value).fieldValue(), "anna@b.cd");
        QVERIFY(ValidateManager::validateAll(validators).isEmpty());

        for (const QString message : {"Taken", ""}) {
            value->error = message;
            QCOMPARE(errorOf(inputs[0]), message);
        }
    }

    void aRoleIsSentWhenItIsNew_data() {
        QTest::addColumn<QString>("stored");
        QTest::addColumn<bool>("editable");
        QTest::addColumn<int>("tapped");
        QTest::addColumn<QString>("role");
        QTest::addColumn<bool>("changed");
        QTest::newRow("known") << "3" << true << -1 << "3" << false;
        QTest::newRow("none yet") << "" << true << -1 << "1" << true;
        QTest::newRow("no longer there") << "7" << true << -1 << "1" << true;
        QTest::newRow("only shown") << "7" << false << -1 << "7" << false;
        QTest::newRow("chosen") << "1" << true << 1 << "3" << true;
    }
    void aRoleIsSentWhenItIsNew() {
        QFETCH(QString, stored);
        QFETCH(bool, editable);
        QFETCH(int, tapped);
        const auto profile =
            profileOf({field(Type::ROLES, "role", ROLES)}, {{ValueType::STRING, "role", stored}});
        const auto items = FormItemsFactory::getFormItems(*profile, editable);
        QCOMPARE(items.size(), 1);
        const std::unique_ptr<RolesItem> item(qobject_cast<RolesItem *>(items[0]));
        const auto value = profile->getValueByFieldName("role");
        QVERIFY(!value->changed);
        test::show(*item);
        if (tapped >= 0)
            test::tap(inputsOf<QRadioButton>(item.get())[tapped]);
        QTEST(dynamic_cast<StringProfileFieldValue &>(*value).fieldValue(), "role");
        QTEST(value->changed(), "changed");
    }

private:
    const PersonalDataModel m_model; // its constructor registers the records of fields and values
};

PALVANT_SUITE(ProfileTest)
#include "ProfileTest.moc"
