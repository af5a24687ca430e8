/*
 * Makes sample profiles for pictures of forms. One function fills a profile with fields, values
 * and errors; the other takes such a profile and has its errors removed, so both forms have the
 * same fields. Each call builds new objects, so a picture may change its profile without an effect
 * on another.
 */
#pragma once

#include "gallery/Gallery.h"
#include "modules/personaldata/model/Profile.h"

namespace palvant::gallery {

// A profile with each type of field that a form can show, and with the server's error messages.
inline std::shared_ptr<personaldata::Profile> faultyProfile(const Scene &scene) {
    using namespace personaldata;
    const bool russian = scene.language == "ru";
    const auto own = std::make_shared<Profile>();
    const auto add = [&](const std::shared_ptr<ProfileField> &field, const QString &label,
                         const QString &text, const QString &error = {}) {
        // The label is the name as well, and it is what ties the value to its field. Labels must
        // therefore differ within a profile.
        field->name = field->label = label;
        field->visible = field->enabled = field->required = true;
        const auto value = std::make_shared<StringProfileFieldValue>();
        value->fieldName = label;
        value->fieldValue = text;
        value->error = error;
        own->fields.append(field);
        own->values.append(value);
    };
    const auto name = std::make_shared<InputProfileField>();
    name->description = russian ? "Так вас увидят другие" : "As others will see it";
    add(name, russian ? "Имя и фамилия" : "Full name", "Ada Lovelace");
    add(std::make_shared<InputProfileField>(), russian ? "Электронная почта" : "E-mail", "ada@",
        russian ? "Такого адреса нет" : "There is no such address");
    add(std::make_shared<PhotoProfileField>(), russian ? "Фотография" : "Picture", {});
    const auto roles = std::make_shared<RolesProfileField>();
    // The captions are made QStrings here, so that the loop can refer to them without a conversion
    // at each step.
    for (const QString &caption :
         {QString(russian ? "Участник" : "Participant"), QString(russian ? "Докладчик" : "Speaker")}) {
        const auto role = std::make_shared<EnumeratedProfileFieldItem>();
        role->value = role->caption = caption;
        roles->items.append(role);
    }
    add(roles, "role", {});
    // This message belongs to the profile as a whole, unlike the errors in the values.
    own->globalError = russian ? "Организаторы закрыли приём заявок от компании «Север»"
                               : "The organisers take no more people from Northern Ltd";
    return own;
}

inline std::shared_ptr<personaldata::Profile> ownProfile(const Scene &scene) {
    const auto own = faultyProfile(scene);
    own->cleanErrors();
    return own;
}

} // namespace palvant::gallery
