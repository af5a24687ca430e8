#pragma once

#include "lib/records/ObservableList.h"
#include "lib/records/ParamsReader.h"

namespace palvant::controlpanel {

// One window of the room: what it shows, and where it stands, in percent of the room's area.
class ModuleViewSettingsVO final : public PlainRecord<ModuleViewSettingsVO> {
public:
    Field<QString> name{this, "name"}; // the name of the view; all share windows have the same one
    UndoField<bool> hidden{this, "hidden"};
    Field<QString> uid{this, "uid"};
    Field<QString> modelId{this, "modelId"}; // the id of what the window shows
    UndoField<double> xPercent{this, "xPercent"};
    UndoField<double> yPercent{this, "yPercent"};
    UndoField<double> widthPercent{this, "widthPercent"};
    UndoField<double> heightPercent{this, "heightPercent"};
    UndoField<bool> isMaximized{this, "isMaximized"};
    Field<QString> creationDate{this, "creationDate"};
    auto fields() {
        return std::tie(name, hidden, uid, modelId, xPercent, yPercent, widthPercent, heightPercent,
                        isMaximized, creationDate);
    }

    // These two are only for this client, and are never sent.
    Field<bool> toFront{this, "toFront"}; // the window comes to the front when it next reads this record
    Field<bool> isCreated{this, "isCreated", false, Announce::EveryWrite}; // whether the window exists

    // From the settings of the module that has this view.
    bool enabled() const;
    QString iconStyle() const;

    void updateParam(const ModuleViewSettingsVO &other) { update(other); }
    QString lineOfText() const override { return name; }
};

using ViewSettingsList = ObservableList<ModuleViewSettingsVO>;

} // namespace palvant::controlpanel
