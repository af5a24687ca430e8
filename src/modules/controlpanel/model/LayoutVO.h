#pragma once

#include "lib/texts/Resource.h"
#include "modules/controlpanel/model/ModuleViewSettingsVO.h"

namespace palvant::controlpanel {

// A saved arrangement of all windows.
class LayoutVO final : public PlainRecord<LayoutVO> {
public:
    Field<QString> id{this, "id"};
    // The name that its owner typed. For a system layout, the key of a text in the bundle "menu".
    Field<QString> name{this, "name"};
    Field<bool> isSystem{this, "isSystem"};
    // A clone shares this list with the original.
    Field<std::shared_ptr<ViewSettingsList>> viewSettings{this, "viewSettings",
                                                          std::make_shared<ViewSettingsList>()};
    auto fields() { return std::tie(id, name, isSystem, viewSettings); }

    QString lineOfText() const override {
        const QString known = isSystem ? text("menu", name) : QString();
        return known.isEmpty() ? name : known;
    }
};

} // namespace palvant::controlpanel
