#pragma once

#include "lib/records/ParamsReader.h"
#include "lib/records/ObservableList.h"

namespace palvant::controlpanel {

// One window of the room: what it shows, and where it stands, in percent of the room's area.
class ModuleViewSettingsVO final : public PlainRecord<ModuleViewSettingsVO> {
public:
    Field<QString> name{this, "name"}; // of the view; every share window has the same one
    Field<bool> hidden{this, "hidden"};
    Field<QString> uid{this, "uid"};
    Field<QString> modelId{this, "modelId"}; // of what it shows
    Field<double> xPercent{this, "xPercent"};
    Field<double> yPercent{this, "yPercent"};
    Field<double> widthPercent{this, "widthPercent"};
    Field<double> heightPercent{this, "heightPercent"};
    Field<bool> isMaximized{this, "isMaximized"};
    Field<QString> creationDate{this, "creationDate"};
    auto fields() {
        return std::tie(name, hidden, uid, modelId, xPercent, yPercent, widthPercent, heightPercent,
                        isMaximized, creationDate);
    }

    // These don't travel. The window comes to the front when this record is applied to it the next time.
    Field<bool> toFront{this, "toFront"};
    Field<bool> isCreated{this, "isCreated", false, Announce::EveryWrite};

    // As the module behind the view has it.
    bool enabled() const;
    QString iconStyle() const;

    void updateParam(const ModuleViewSettingsVO &other) { update(other); }
    QString lineOfText() const override { return name; }
};

using ViewSettingsList = ObservableList<ModuleViewSettingsVO>;

} // namespace palvant::controlpanel
