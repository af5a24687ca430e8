/*
 * Builds a form as a plain column of widgets, with no module or view behind it. It fills a local
 * profile with two text fields and a choice of roles, in the language of the scene, and lets the
 * factory turn them into form items. Each field travels with a value of the same name, which
 * carries the text and the error.
 */
#include "gallery/Gallery.h"
#include "modules/personaldata/form/FormItemsFactory.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

using namespace palvant;
using namespace palvant::personaldata;

PICTURE(profileItems) {
    const bool russian = scene.language == "ru";
    Profile profile;
    // Appends the field and its value together, so that both lists keep the same length and order.
    const auto add = [&](const std::shared_ptr<ProfileField> &field, const QString &name,
                         const QString &label, const QString &text, const QString &error = {}) {
        field->name = name;
        field->label = label;
        field->visible = true;
        field->enabled = true;
        const auto value = std::make_shared<StringProfileFieldValue>();
        value->fieldName = name;
        value->fieldValue = text;
        value->error = error;
        profile.fields.append(field);
        profile.values.append(value);
    };
    const auto name = std::make_shared<InputProfileField>();
    name->required = true;
    name->description = russian ? "Так вас увидят другие" : "As others will see it";
    add(name, "name", russian ? "Имя" : "Name", "Ada Lovelace");
    add(std::make_shared<InputProfileField>(), "mail", russian ? "Эл. почта" : "E-mail", "ada@",
        russian ? "Такого адреса нет" : "There is no such address");
    const auto roles = std::make_shared<RolesProfileField>();
    for (const QString caption : {russian ? "Участник" : "Participant", russian ? "Докладчик" : "Speaker"}) {
        const auto item = std::make_shared<EnumeratedProfileFieldItem>();
        item->value = caption;
        item->caption = caption;
        roles->items.append(item);
    }
    add(roles, "role", russian ? "Роль" : "Role", {},
        russian ? "Докладчиков уже хватает" : "There are speakers enough");

    // The page has no parent: whoever asked for the picture owns it.
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->setSpacing(dp(theme::gap));
    for (IFormItemView *item : FormItemsFactory::getFormItems(profile))
        column->addWidget(item);
    // Takes up the spare height, so that the items stay together at the top.
    column->addStretch();
    return page;
}
