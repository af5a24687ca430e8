#include "modules/share/model/AbstractShareArea.h"

#include "lib/texts/Resource.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/model/ExternalVideoShareArea.h"
#include "modules/share/model/StreamDesktopShareArea.h"
#include "modules/share/model/UploadShareArea.h"
#include "modules/share/model/VideoShareArea.h"

namespace palvant::share {

namespace {

template<class Kind>
AreaPointer make() {
    return std::make_shared<Kind>();
}

} // namespace

AreaPointer AbstractShareArea::getSybclassByType(const QString &type) {
    static const QHash<QString, AreaPointer (*)()> kinds{
        {"", make<AbstractShareArea>},
        {ShareAreaTypes::DESKTOP, make<DesktopShareArea>},
        {ShareAreaTypes::STREAM_DESKTOP, make<StreamDesktopShareArea>},
        {ShareAreaTypes::DOCUMENT, make<DocumentShareArea>},
        {ShareAreaTypes::BANNER, make<BannerShareArea>},
        {ShareAreaTypes::WHITEBOARD, make<WhiteBoardShareArea>},
        {ShareAreaTypes::UPLOADING, make<UploadShareArea>},
        {ShareAreaTypes::VIDEO, make<VideoShareArea>},
        {ShareAreaTypes::EXTERNAL_VIDEO, make<ExternalVideoShareArea>},
        {ShareAreaTypes::CHOOSE, make<ChooseShareArea>},
    };
    const auto kind = kinds.find(type);
    return kind == kinds.end() ? nullptr : (*kind)();
}

AbstractShareArea::AbstractShareArea(const QString &type) : type(this, "type", type) {
    label = text("share", "labelNoChoice");
    connect(this, &Record::fieldChanged, this, &AbstractShareArea::changed);
    connect(&Resource::i(), &Resource::textsChanged, this, &AbstractShareArea::relabel);
}

AreaPointer AbstractShareArea::clone() const {
    const AreaPointer copy = getSybclassByType(type);
    copyParameters(*copy);
    return copy;
}

void AbstractShareArea::copyParameters(AbstractShareArea &copy) const {
    copy.id = id;
    copy.name = name;
    copy.shareWindowId = shareWindowId;
}

void AbstractShareArea::update(const AbstractShareArea &other) {
    id = other.id;
    name = other.name;
    shareWindowId = other.shareWindowId;
}

void AbstractShareArea::changed(const QString &field) {
    if (field == name.name())
        label = name;
}

QString AbstractShareArea::ownLabel() const {
    return type->isEmpty() ? text("share", "labelNoChoice") : QString();
}

void AbstractShareArea::relabel() {
    const QString own = ownLabel();
    if (!own.isNull())
        label = own;
}

void AbstractShareArea::write(ParamsReader &out) const {
    out.write(type);
    out.write(id);
    out.write(name);
    out.write(shareWindowId);
}

void AbstractShareArea::read(ParamsReader &in) {
    in.read(type);
    in.read(id);
    in.read(name);
    in.read(shareWindowId);
}

// --- The choice

void ChooseShareArea::update(const AbstractShareArea &other) {
    lockUserId = static_cast<const ChooseShareArea &>(other).lockUserId;
}

QString ChooseShareArea::ownLabel() const {
    return text("share", "labelNoChoice");
}

void ChooseShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.write(lockUserId);
}

void ChooseShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    in.read(lockUserId);
}

} // namespace palvant::share
