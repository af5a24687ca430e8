#pragma once

#include "modules/controlpanel/model/ModuleViewSettingsVO.h"

namespace palvant::controlpanel {

// A saved arrangement of all windows.
class LayoutVO final : public WireRecord {
public:
    Field<QString> id{this, "id"};
    // What its owner typed; for one of the system's own, the key of a text in the bundle "menu".
    Field<QString> name{this, "name"};
    Field<bool> isSystem{this, "isSystem"};
    // Clones share the list.
    Field<std::shared_ptr<ViewSettingsList>> viewSettings{this, "viewSettings",
                                                          std::make_shared<ViewSettingsList>()};

    std::shared_ptr<LayoutVO> clone() const;
    void update(const LayoutVO &other);

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name; }
};

} // namespace palvant::controlpanel
