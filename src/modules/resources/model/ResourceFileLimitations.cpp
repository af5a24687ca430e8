#include "modules/resources/model/ResourceFileLimitations.h"

namespace palvant::resources {

void ResourceFileLimitations::write(ParamsReader &out) const {
    out.writeInt(fileSize);
    out.writeIndefiniteArray(QVariantList(fileExtensions.begin(), fileExtensions.end()));
}

// The extensions are all that is left, whatever their count says.
void ResourceFileLimitations::read(ParamsReader &in) {
    fileSize = in.readInt();
    in.readInt();
    fileExtensions = toTexts(in.paramsList());
    in.setParamsList({});
}

} // namespace palvant::resources
