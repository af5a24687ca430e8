#include "desktop/share/ShareDocumentsView.h"

#include "desktop/share/DocumentView.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/views/SimpleAreaView.h"

namespace palvant::desktop {

using permissions::PermissionVO;

ShareDocumentsView::ShareDocumentsView(std::shared_ptr<share::DocumentShareArea> area)
    : m_area(std::move(area)) {
    auto *field = new QHBoxLayout(this);
    field->setContentsMargins(0, 0, 0, 0);
    m_resource.watch(m_area->resource);
    connect(&m_resource, &resources::ResourceWatch::changed, this, &ShareDocumentsView::follow);
    connect(m_area.get(), &Record::fieldChanged, this, [this](const QString &name) {
        if (name == m_area->resource.name())
            m_resource.watch(m_area->resource);
        follow();
    });
    permissions::follow(this, {PermissionVO::SHARE_CONTENT_SHARING}, [this](bool) { follow(); });
}

void ShareDocumentsView::follow() {
    const auto resource = m_resource.resource();
    Shown shown;
    if (resource)
        shown = {.type = resource->type, .path = resource->path};
    shown.isHidden = m_area->hidden && !permissions::isAllowed({PermissionVO::SHARE_CONTENT_SHARING});
    if (m_shown == shown)
        return;
    m_shown = shown;
    delete m_view;
    m_view = getView();
    if (m_view)
        layout()->addWidget(m_view);
    setFocusProxy(m_view && m_view->focusProxy() ? m_view : nullptr);
}

QWidget *ShareDocumentsView::getView() const {
    if (m_shown.isHidden)
        return new share::SimpleAreaView(text("mobile", "areaIsHidden"));
    const auto kind = DocumentKind::of(m_shown.type);
    return kind ? new DocumentView(m_area, *m_resource.resource(), *kind) : nullptr;
}

} // namespace palvant::desktop
