#include "modules/share/model/BannerShareArea.h"

#include "lib/texts/Resource.h"

namespace palvant::share {

BannerShareArea::BannerShareArea() : AbstractShareArea(ShareAreaTypes::BANNER) {
    relabel();
    connect(&m_picture, &resources::ResourceWatch::changed, this, &BannerShareArea::relabel);
}

void BannerShareArea::changed(const QString &field) {
    AbstractShareArea::changed(field);
    if (field == resourceId.name()) {
        m_picture.watch(resourceId);
        relabel();
    }
}

QString BannerShareArea::ownLabel() const {
    if (resourceId->isEmpty())
        return palvant::text("share", "bannerTabLabel");
    return m_picture.resource() ? m_picture.resource()->name() : QString();
}

void BannerShareArea::update(const AbstractShareArea &other) {
    AbstractShareArea::update(other);
    const auto &banner = static_cast<const BannerShareArea &>(other);
    resourceId = banner.resourceId;
    text = banner.text;
    fontSize = banner.fontSize;
    link = banner.link;
    relabel();
}

void BannerShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.write(resourceId);
    out.write(text);
    out.write(fontSize);
    out.write(link);
}

void BannerShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    in.read(resourceId);
    in.read(text);
    in.read(fontSize);
    in.read(link);
    relabel();
}

} // namespace palvant::share
