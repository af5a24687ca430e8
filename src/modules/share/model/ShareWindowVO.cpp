#include "modules/share/model/ShareWindowVO.h"

namespace palvant::share {

ShareWindowVO::ShareWindowVO() {
    connect(this, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == selectedAreaId.name())
            relabel();
    });
    connect(&shareAreasList, &ObservableListBase::listChanged, this, &ShareWindowVO::relabel);
    connect(&shareAreasList, &ObservableListBase::recordChanged, this,
            [this](Record *, const QString &field) {
                if (field == "label")
                    relabel();
            });
}

void ShareWindowVO::relabel() {
    if (const AreaPointer area = selectedArea())
        label = area->label;
}

AreaPointer ShareWindowVO::getAreaById(const QString &areaId) const {
    return shareAreasList.find([&](const AbstractShareArea &area) { return area.id == areaId; });
}

void ShareWindowVO::updateShareAreas(const std::vector<AreaPointer> &incoming) {
    shareAreasList.removeIf([&](const AbstractShareArea &area) {
        return std::ranges::none_of(incoming, [&](const AreaPointer &other) { return other->id == area.id; });
    });
    for (const AreaPointer &area : incoming) {
        const AreaPointer held = getAreaById(area->id);
        if (!held)
            shareAreasList.append(area);
        else if (held->type == area->type)
            held->update(*area);
        else
            shareAreasList.replace(shareAreasList.indexOf(held), area);
    }
}

void ShareWindowVO::update(const ShareWindowVO &other) {
    id = other.id;
    lockUserId = other.lockUserId;
    updateShareAreas({other.shareAreasList.begin(), other.shareAreasList.end()});
    selectedAreaId = other.selectedAreaId;
    visible = other.visible;
}

void ShareWindowVO::write(ParamsReader &out) const {
    out.write(id);
    out.write(lockUserId);
    out.writeArray(shareAreasList);
    out.write(selectedAreaId);
    out.write(visible);
}

void ShareWindowVO::read(ParamsReader &in) {
    in.read(id);
    in.read(lockUserId);
    shareAreasList.assign(in.readArray<AbstractShareArea>());
    in.read(selectedAreaId);
    in.read(visible);
}

} // namespace palvant::share
