#include "modules/share/model/UploadShareArea.h"

#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/model/UploadingResourceVO.h"

namespace palvant::share {

void UploadShareArea::changed(const QString &field) {
    AbstractShareArea::changed(field);
    if (field == uploadingResourceUid.name()) {
        const auto file = ModelsFacade::getUploadingResourceByUid(uploadingResourceUid);
        name = file ? file->name() : text("share", "labelNoChoice");
    }
    relabel();
}

QString UploadShareArea::ownLabel() const {
    const bool isNamed = uploadingResourceUid->isEmpty()
                             ? !name->isEmpty()
                             : ModelsFacade::getUploadingResourceByUid(uploadingResourceUid) != nullptr;
    return isNamed ? QString() : text("share", "labelUploading");
}

void UploadShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.write(uploadingResourceUid);
}

void UploadShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    in.read(uploadingResourceUid);
}

} // namespace palvant::share
