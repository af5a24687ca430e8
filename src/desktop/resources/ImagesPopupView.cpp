#include "desktop/resources/ImagesPopupView.h"

#include "desktop/resources/ResourceRows.h"
#include "lib/records/Columns.h"
#include "lib/texts/Resource.h"
#include "modules/resources/ResourceModule.h"

namespace palvant::desktop {

using resources::ResourceVO;

static constexpr QSize usualSize{640, 480};

ImagesPopupView::ImagesPopupView() {
    resize(usualSize);
    auto *pictures =
        new Columns<ResourceVO>(resources::ResourceModule::getInstance().model()->resourceList, this);
    pictures->add({}, [](const ResourceVO &resource) { return resource.name(); });
    pictures->setFilter([](const ResourceVO &resource) { return resource.type == ResourceVO::IMAGE; });
    inEachLanguage(this, [this, pictures] {
        setWindowTitle(text("resources", "titleChoosePicture"));
        auto *rows = new ResourceRows(ResourceRows::Picture, pictures, windowTitle());
        setContent(rows);
        connect(rows, &ResourceRows::resourceSelected, this, &ImagesPopupView::resourceSelected);
    });
}

} // namespace palvant::desktop
