#pragma once

#include "lib/records/ObservableList.h"
#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// A window with shared content, one area for each tab.
class ShareWindowVO final : public WireRecord {
public:
    ShareWindowVO();

    Field<QString> id{this, "id"};
    Field<QString> lockUserId{this, "lockUserId"}; // it means nothing here
    ObservableList<AbstractShareArea> shareAreasList;
    Field<QString> selectedAreaId{this, "selectedAreaId"}; // empty for none
    Field<bool> visible{this, "visible"};

    // That of the selected area; of the last one that was there. It doesn't travel.
    Field<QString> label{this, "label"};

    AreaPointer getAreaById(const QString &areaId) const;
    AreaPointer selectedArea() const { return getAreaById(selectedAreaId); }

    void update(const ShareWindowVO &other);
    // Areas that stay keep their places, and their records as long as they are of the same kind. New ones go to
    // the end.
    void updateShareAreas(const std::vector<AreaPointer> &incoming);

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return label; }

private:
    void relabel();
};

using WindowPointer = std::shared_ptr<ShareWindowVO>;

} // namespace palvant::share
