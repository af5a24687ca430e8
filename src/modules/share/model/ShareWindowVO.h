#pragma once

#include "lib/records/ObservableList.h"
#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// A window with shared content, one area for each tab.
class ShareWindowVO final : public WireRecord {
public:
    ShareWindowVO();

    Field<QString> id{this, "id"};
    Field<QString> lockUserId{this, "lockUserId"}; // not used, but a part of the record
    ObservableList<AbstractShareArea> shareAreasList;
    UndoField<QString> selectedAreaId{this, "selectedAreaId"}; // empty if no area is selected
    Field<bool> visible{this, "visible"};

    // The label of the selected area. If no area is selected, the last label stays. It isn't sent.
    Field<QString> label{this, "label"};

    AreaPointer getAreaById(const QString &areaId) const;
    AreaPointer selectedArea() const { return getAreaById(selectedAreaId); }

    void update(const ShareWindowVO &other);
    // Areas that stay keep their places. They also keep their records, unless they are of another kind now.
    // New areas go to the end.
    void updateShareAreas(const std::vector<AreaPointer> &incoming);

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return label; }

private:
    void relabel();
};

using WindowPointer = std::shared_ptr<ShareWindowVO>;

} // namespace palvant::share
